/*
 * Loads the names of one list, narrows them by what is typed and lets people add or remove a name.
 * The typed filter feeds both the visible names and the decision whether the text may be added.
 * Adding and removing each go through Actions and change the stored list; adding then closes the
 * page with the new name, while removing stays and shows the list from the answer. Without a type
 * nothing is loaded and an alert leads out of the page.
 */
import { Component, computed, inject, input, OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { map } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PageState } from '@app/components/list/page-state';
import { Search } from '@app/components/search/search';
import { TypedFilter } from '@app/components/search/typed-filter';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { injectPage } from '@app/core/navigation';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { CustomParamType } from '@app/models/custom-param';
import { CustomParamService } from '@app/services/custom-param.service';
import { OutsideServices } from '../../../../settings';

/** Pause in typing before the filter runs (ms). */
const PAUSE = 100;

/** Chooses a name out of one of the condo's lists, such as the categories of its expenses. What isn't found can be added, what is held removed. */
@Component({
  selector: 'custom-params-picker-page',
  imports: [Group, Header, IonButton, IonContent, IonIcon, IonItem, IonLabel, LongPressDirective, PageState, ReactiveFormsModule, Search],
  templateUrl: './custom-params-picker-page.html',
})
export class CustomParamsPickerPage implements OnInit {
  /** Which list. */
  readonly type = input<CustomParamType>();
  readonly title = input<string>();
  readonly page = injectPage<string>();

  private readonly actions = inject(Actions);
  private readonly condo = injectCondo();
  private readonly customParamService = inject(CustomParamService);
  private readonly dialogs = inject(Dialogs);

  /**
   * The type can be asserted because ngOnInit loads the values after checking that there is one. A
   * list that isn't there counts as empty.
   */
  protected readonly values = new Loaded(() =>
    this.customParamService.getCondoCustomParamByType(this.condo._id, this.type()!).pipe(map((param) => param?.values ?? [])),
  );
  protected readonly filter = new TypedFilter(PAUSE);
  /**
   * Until the values have come, there is nothing to filter and the result is empty.
   */
  protected readonly shown = computed(() => (this.values.value() ?? []).filter((value) => this.filter.finds(value)));

  /** Whether what is typed can be added: also "Água" beside "Água e esgoto". */
  protected readonly isNew = computed(() => {
    const { text, term } = this.filter;
    // A name has to match the whole term, regardless of case: with Água typed, Água e esgoto is
    // still shown but doesn't count as listed. While the term is empty, any shown name counts, so
    // nothing is offered to add unless no name is shown.
    const isListed = this.shown().some((name) => !term() || name.trim().toLowerCase() === term());
    return !!text().trim() && !isListed;
  });

  ngOnInit(): void {
    if (this.type()) {
      void this.values.load();
      return;
    }
    // Ok closes the page without a name, as there is no list to choose from.
    void this.dialogs.alert({
      title: 'Erro',
      message: `Não foi possível encontrar o tipo de parâmetro. Por favor, reporte este problema ao time do Moradix através do email ${OutsideServices.supportEmail}`,
      buttons: [{ text: 'Ok', handler: () => void this.page.close() }],
    });
  }

  protected async add(name: string): Promise<void> {
    const { done } = await this.actions.run({
      loading: '',
      // The change is a function of the values the service passes in, not of this page's copy. The
      // set keeps a name that is already there from being stored twice: Gás added to Gás and Luz
      // leaves the two.
      request: () => this.customParamService.changeValues(this.condo._id, this.type()!, (values) => [...new Set([...values, name])]),
      failure: { message: 'Não foi possível adicionar este campo, tente novamente.' },
    });
    // After a failure the page stays open with the text in place, so people can try again.
    if (done) {
      await this.page.close(name);
    }
  }

  protected readonly offerRemoval = (name: string): void => {
    void this.dialogs.sheet({
      buttons: [{ text: `Excluir ${name}`, icon: 'trash-outline', role: 'destructive', handler: () => void this.remove(name) }],
    });
  };

  private async remove(name: string): Promise<void> {
    const outcome = await this.actions.run({
      confirm: {
        title: 'Exclusão de item',
        message: `Você deseja realmente exclluir o item ${name}?`,
        no: 'Cancelar',
        destructive: true,
      },
      loading: 'Excluindo...',
      // Removes the entries that equal the name exactly, so one that differs in case stays.
      request: () =>
        this.customParamService.changeValues(this.condo._id, this.type()!, (values) => values.filter((value) => value !== name)),
      success: 'Item removido com sucesso',
      successDuration: 2500,
      failure: { message: 'Não foi possível excluir o item' },
    });
    if (outcome.done) {
      // The answer replaces the loaded values directly, without another request. Emptying the
      // filter then brings the whole remaining list back into view, as the term typed may have
      // matched just the removed name.
      this.values.value.set(outcome.value);
      this.filter.control.setValue('');
    }
  }
}
