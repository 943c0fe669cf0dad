/*
 * Lists the condo's frequent questions, filters them by the text of the question and opens one in
 * a modal. One WholeList holds the entries: its loader fills it, the search narrows it, and
 * creating, editing and deleting patch it once they have succeeded, so a change made here asks for
 * no new load of its own. The list also follows the FAQS-CHANGED event.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { AddButton } from '@app/components/add-button/add-button';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { SearchHeader } from '@app/components/header/search-header';
import { ListFrame } from '@app/components/list/list-frame';
import { RecordRow } from '@app/components/record-row/record-row';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { WholeList } from '@app/core/whole-list';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { CondoFaq } from '@app/models/condo-faq';
import { isManager } from '@app/models/user';
import { FaqService } from '@app/services/faq.service';

/** What people of the condo often ask. Its managers write the answers: an entry that they hold can be changed. */
@Component({
  selector: 'condo-faq-page',
  imports: [AddButton, Group, IonContent, ListFrame, LongPressDirective, RecordRow, SearchHeader],
  templateUrl: './condo-faq-page.html',
})
export class CondoFaqPage {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly faqService = inject(FaqService);
  private readonly navigation = inject(Navigation);
  protected readonly condo = injectCondo();
  protected readonly isManager = isManager(inject(SessionService).user);

  /**
   * The loader refers to the list it belongs to, which works because it runs on load() and not
   * while the field is being set.
   */
  protected readonly faqs = new WholeList<CondoFaq>(() => {
    // The search bar may have closed over what it found. A load brings the rest back, what others change doesn't.
    if (!this.faqs.status.isSuccess()) this.search('');
    return this.faqService.getFaqs(this.condo._id).pipe(map(({ items }) => items));
  });
  protected readonly searchControl = textControl();

  constructor() {
    // Fields are set before the constructor body runs, so the loader already finds the condo and
    // the service.
    void this.faqs.load();
    follow(this.faqs, 'FAQS-CHANGED');
  }

  protected search(text: string): void {
    const term = text.toUpperCase();
    // Both sides are upper-cased, so "luz" finds "Falta de Luz". An empty text matches every entry
    // that has a question, which is how the loader lifts the filter; an entry without one is never
    // matched.
    this.faqs.search(({ question }) => question?.toUpperCase().includes(term));
  }

  protected openFaq(faq: CondoFaq): void {
    void this.navigation.openModal('CondoFaqDetailsPage', { faq });
  }

  protected async createFaq(): Promise<void> {
    // Resolves to nothing when the page is closed without saving, and the list then stays as it
    // is.
    const created = await this.navigation.openModal('CreateCondoFaqPage');
    if (created) {
      this.faqs.add(created.faq);
    }
  }

  /**
   * An arrow function in a field, so that it keeps `this` when it is handed over as a plain value.
   */
  protected readonly onPress = (faq: CondoFaq): void => {
    void this.dialogs.sheet({
      buttons: [
        { text: 'Editar pergunta', icon: 'create-outline', handler: () => void this.editFaq(faq) },
        { text: 'Apagar pergunta', icon: 'trash-outline', role: 'destructive', handler: () => void this.deleteFaq(faq) },
      ],
      cancel: 'Cancelar',
    });
  };

  private async editFaq(faq: CondoFaq): Promise<void> {
    const edited = await this.navigation.openModal('CreateCondoFaqPage', { faq });
    if (edited) {
      // The page answers with a new object that has the same _id and the typed texts, so the old
      // entry has to be swapped for it.
      this.faqs.replace(edited.faq);
    }
  }

  private async deleteFaq(faq: CondoFaq): Promise<void> {
    const { done } = await this.actions.run({
      confirm: { title: 'Apagar pergunta', message: 'Deseja realmente apagar esta pergunta?', destructive: true },
      loading: '',
      request: () => this.faqService.deleteFaq(this.condo._id, faq._id),
      success: 'Pergunta excluída com sucesso!',
      failure: () => ({ message: 'Não foi possível apagar a pergunta, verifique sua conexão e tente novamente.', button: 'OK' }),
    });
    // The entry leaves the list after the request has succeeded; a refused confirmation or a
    // failure keeps it.
    if (done) {
      this.faqs.remove(faq);
    }
  }
}
