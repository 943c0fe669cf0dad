/*
 * Holds the form for a bookable area, either empty or filled from the stored record. With an id,
 * ngOnInit loads the record and the form is built from it; without one, the condo's id is enough.
 * The add and remove methods change the signals of the LocalForm they are given, after a dialog
 * has checked the entry where one is typed. Saving sends the form's draft as a creation or an
 * update and closes the page on success.
 */
import { Component, inject, input, OnInit, viewChild, WritableSignal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { mergeMap } from 'rxjs';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { DateField } from '@app/components/form/date-field';
import { Errors } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { formOf } from '@app/components/form/form-of';
import { MoneyField } from '@app/components/form/money-field';
import { TextArea } from '@app/components/form/text-area';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PageState } from '@app/components/list/page-state';
import { SeparatorComponent } from '@app/components/separator/separator.component';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { injectPage } from '@app/core/navigation';
import { ReservationLocal } from '@app/models/reservation-local';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { ReservationService } from '@app/services/reservation.service';
import { WEEK_DAYS } from '@app/util/calendar-names';
import { FILE_OR_VIDEO } from '@app/util/selections';
import { isDayOfYear, LocalForm } from './local-form';

/** Numbers are typed with a comma or a point. */
const numberOf = (text: string) => Number(text.replace(',', '.'));

/** Creates an area that people can book, or changes one. Closes with true once it is saved. */
@Component({
  selector: 'create-local-page',
  imports: [
    CurrencyPipe,
    CustomLabelsPipe,
    DateField,
    Errors,
    Field,
    FilePickerComponent,
    FormFrame,
    Group,
    Header,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonLabel,
    IonToggle,
    MoneyField,
    PageState,
    ReactiveFormsModule,
    SeparatorComponent,
    TextArea,
  ],
  templateUrl: './create-local-page.html',
  styleUrl: './create-local-page.scss',
})
export class CreateLocalPage implements OnInit {
  /** The area to edit. Without it, the form creates one. Its id is enough, because lists hold only a part of the record. */
  readonly local = input<ReservationLocal>();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly reservationService = inject(ReservationService);
  readonly page = injectPage<true>();
  protected readonly condo = injectCondo();

  /**
   * The query reads the area's id, so load() may run only when there is one; ngOnInit checks that
   * first.
   */
  protected readonly stored = new Loaded(() => {
    const query = {
      $select: 'pictures rulesAttachments value name deleted status params periods description rules capacity penalties checklist',
      $populate: ['pictures', 'rulesAttachments'].map((path) => ({ path, select: FILE_OR_VIDEO })),
      _id: this.local()!._id,
    };
    // An answer without the area counts as a failure.
    return this.reservationService.getReservationLocals(this.condo._id, query).pipe(mergeMap(({ items }) => items));
  }, 0);
  /**
   * With an id there is no form until the record has arrived, so nobody can edit, or save, an
   * empty form over a stored area.
   */
  protected readonly form = formOf(this.stored.value, (stored) =>
    this.local()?._id ? stored && new LocalForm(this.condo._id, stored) : new LocalForm(this.condo._id),
  );
  protected readonly frame = viewChild(FormFrame);
  private readonly pictures = viewChild<FilePickerComponent>('pictures');
  private readonly content = viewChild.required(IonContent);

  protected readonly weekDays = Object.values(WEEK_DAYS);
  /**
   * The 59 makes an end at 23:59 possible, which a list of plain quarter hours would not.
   */
  protected readonly minutes = [0, 15, 30, 45, 59];

  /**
   * Inputs are not bound yet while the constructor runs, so whether to load is decided here.
   */
  ngOnInit(): void {
    if (this.local()?._id) {
      void this.stored.load();
    }
  }

  protected async addChecklistItem({ checklist }: LocalForm): Promise<void> {
    const item = await this.dialogs.prompt({
      title: 'Adicionar item para checklist',
      message: 'Digite o item no campo abaixo e clique em adicionar',
      placeholder: 'Digite aqui...',
      submit: 'Adicionar',
      accepts: (text) => !!text || this.refuse('Preenha o item...'),
    });
    if (item) {
      // The list is replaced, not pushed to: a signal that gets the same array back sees no change
      // and wouldn't update the view.
      checklist.update((items) => [...items, item]);
    }
  }

  protected async addBlockedDay({ blockedDays }: LocalForm): Promise<void> {
    const day = await this.dialogs.prompt({
      title: 'Adicionar dia bloqueado',
      message: 'Digite o dia que deseja bloquear no formato "DD/MM"',
      placeholder: 'Ex: 25/12',
      maxlength: 5,
      submit: 'Adicionar',
      // The form of the day is checked before the search for duplicates, so each refusal names its
      // own reason. Days are compared as text: a second "25/12" is turned down.
      accepts: (text) => {
        if (!isDayOfYear(text)) {
          return this.refuse('Data inválida');
        }
        return !blockedDays().includes(text) || this.refuse('Esta data já foi inserida');
      },
    });
    if (day) {
      blockedDays.update((days) => [...days, day]);
    }
  }

  protected async addPenalty({ penalties }: LocalForm): Promise<void> {
    const answer = await this.dialogs.promptAll({
      title: 'Adicionar multa',
      message: 'Informa o prazo de cancelamento e o valor da multa',
      fields: {
        time: { placeholder: 'Número de dias para cancelar', type: 'decimal', maxlength: 5 },
        value: { placeholder: 'Valor da multa', type: 'decimal', maxlength: 7 },
      },
      submit: 'Adicionar',
      accepts: ({ time, value }) => {
        // The comparison is negated on purpose of its result for text that isn't a number: NaN > 0
        // is false, so letters are refused just like zero, a negative number or an empty field.
        if (!(numberOf(time) > 0 && numberOf(value) > 0)) {
          return this.refuse('Preencha o prazo e o valor', 2500);
        }
        // Compares numbers, not text, so "1,5" and "1.50" are the same deadline. The time is in
        // days here, as it was typed.
        const isTaken = penalties().some((penalty) => penalty.time === numberOf(time));
        return !isTaken || this.refuse('Já existe uma multa para este prazo', 2500);
      },
    });
    if (answer) {
      penalties.update((all) => [...all, { time: numberOf(answer.time), value: numberOf(answer.value) }]);
    }
  }

  /**
   * Goes by position and not by value: the checklist may hold the same text twice, and removing
   * one must leave the other.
   */
  protected remove<T>(list: WritableSignal<readonly T[]>, position: number): void {
    list.update((entries) => entries.filter((_, index) => index !== position));
  }

  protected addPictures(): void {
    // The picker is undefined as long as it isn't in the view; the call then does nothing.
    this.pictures()?.pickFile();
  }

  protected addPeriod(form: LocalForm, weekDay: number): void {
    if (!form.addPeriod(weekDay)) {
      void this.dialogs.toast('O último período já vai até o fim do dia');
    }
  }

  /** While a picture arrives, its tile stands at the lower end. */
  protected goBottom(): void {
    // Scrolling at once would aim at the old lower end, before the new tile has its place. After
    // 300 ms the page moves down within 200 ms.
    setTimeout(() => void this.content().scrollToBottom(200), 300);
  }

  protected async saveOrUpdate(form: LocalForm): Promise<void> {
    const { condo, reservationService } = this;
    // Read once, so that the question, the loading text and the request agree on whether this is
    // an update.
    const id = this.local()?._id;
    // The question comes up only for a stored area whose periods were changed. A new area, or an
    // edit that leaves the periods alone, is saved without it.
    const { done } = await this.actions.run({
      confirm:
        id && form.hasOtherPeriods
          ? {
              title: 'Editar local de reserva',
              message:
                'Antes de alterar horarios de reserva, certifique-se de que não tenha reservas ativas para este local, Se houver cancele antes de prosseguir',
              no: 'Voltar',
              yes: 'Prosseguir',
            }
          : undefined,
      loading: id ? 'Atualizando...' : 'Criando...',
      // Passed as a function, so no request is made while the options are being put together.
      request: () =>
        id
          ? reservationService.updateReservationLocal(condo._id, id, form.draft)
          : reservationService.createReservationLocal(condo._id, form.draft),
      failure: { title: 'Problema ao submeter', message: 'Não foi possível criar este local.\nTente novamente.' },
    });
    // Otherwise the page stays open with what was entered, ready for another try.
    if (done) {
      await this.page.close(true);
    }
  }

  /** Says why a question stays open. */
  private refuse(reason: string, duration?: number): false {
    void this.dialogs.toast(reason, duration);
    // Returning false lets the checks above write "condition || this.refuse(...)": the toast
    // appears only when the condition fails, and the result is still the answer that accepts
    // needs.
    return false;
  }
}
