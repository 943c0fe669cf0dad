/*
 * Keeps the search text in one form control, whether it was typed or spoken, and derives the
 * matching features from it. The text signal mirrors the control, so a new text leads to a new
 * list. Choosing a page empties the field first and then opens the page, unless a prompt about the
 * residence takes its place.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonIcon } from '@app/components/ion-icon';
import { Search } from '@app/components/search/search';
import { isIos } from '@app/device/platform';
import { isSpeechAvailable, listen } from '@app/device/speech';
import { PageName } from '@app/core/page-table';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Navigation } from '@app/core/navigation';
import { ResidencePrompt } from '@app/services/residence-prompt';
import { SessionService } from '@app/core/session.service';
import { capitalizeText } from '@app/util/texts';
import { findFeatures } from './search-features';

const PROMPT = 'Fale a opção que procura...';

/** Finds a feature by typed or spoken words, and opens it. */
@Component({
  selector: 'global-search',
  imports: [CustomLabelsPipe, IonIcon, ReactiveFormsModule, Search],
  templateUrl: './global-search.component.html',
  styleUrl: './global-search.component.scss',
})
export class GlobalSearchComponent {
  private readonly navigation = inject(Navigation);
  private readonly residencePrompt = inject(ResidencePrompt);
  private readonly session = inject(SessionService);

  /**
   * Asked once, when the component is made; on iOS it is false even where speech is available.
   */
  protected readonly canListen = isSpeechAvailable() && !isIos();
  protected readonly isListening = signal(false);
  protected readonly placeholder = computed(() => (this.isListening() ? PROMPT : 'Acesso rápido...'));
  protected readonly searchTerm = new FormControl('', { nonNullable: true });
  /**
   * A computed follows signals, not form controls. Nothing is emitted before the first change,
   * hence the initial value.
   */
  protected readonly text = toSignal(this.searchTerm.valueChanges, { initialValue: '' });

  /**
   * The check for a text matters: findFeatures takes an empty word as fitting every feature, so an
   * untouched field would list them all.
   */
  protected readonly features = computed(() => {
    const { user } = this.session;
    return user && this.text() ? findFeatures(user, this.text()) : [];
  });

  /** Sentences that the voice search understands. */
  protected readonly examples = computed(() => {
    const { user } = this.session;
    const condo = user?.defaultCondo;
    if (!user || !condo) {
      return [];
    }
    const { resident, residence } = condo.words;
    // Asked of the default condo alone: someone who manages only another one doesn't get the
    // manager's sentences.
    const isManager = user.isAdminOnCondo(condo._id) || user.isOwnerOnCondo(condo._id);
    return [
      ...(isManager ? ['Criar ocorrência', `Lista de ${resident.plural}`, `Lista de ${residence.plural}`] : []),
      ...(user.isUserOnCondo(condo._id) ? ['Criar reserva', 'Criar ocorrência', 'Visualizar câmeras'] : []),
    ];
  });

  async goToPage(page: PageName): Promise<void> {
    // The list of features is empty without a user, so a page chosen from it implies one.
    const user = this.session.user!;
    // Comes before anything is awaited, so the list empties at once and not only when the page or
    // a prompt has appeared.
    this.searchTerm.setValue('');
    // An occurrence needs a residence, so this page has a message of its own, and showBefore isn't
    // asked.
    if (page === 'PrivateOccurrencePage' && !user.hasResidence()) {
      await this.alertUserNotResidence();
    } else if (!(await this.residencePrompt.showBefore(page))) {
      await this.navigation.pushByName(page);
    }
  }

  async listen(): Promise<void> {
    this.isListening.set(true);
    try {
      // An empty result keeps what stands in the field. That is read after the wait, so words
      // typed meanwhile stay too.
      this.searchTerm.setValue((await listen(PROMPT)) || this.searchTerm.value);
    } catch (error) {
      // A failure ends here: the text stays as it was, and the caller's promise still resolves.
      console.log(error);
    } finally {
      // Runs after a failure as well; otherwise the placeholder would go on asking the user to
      // speak.
      this.isListening.set(false);
    }
  }

  private async alertUserNotResidence(): Promise<void> {
    const residence = this.session.user!.defaultCondo!.words.residence.singular;
    await this.residencePrompt.show(
      `${capitalizeText(residence)} não encontrada`,
      `Somente usuários com ${residence} podem criar ocorrências.\nClique em Selecionar para escolher a(o) ${residence}`,
    );
  }
}
