/*
 * Gathers what is recorded of one execution of a maintenance action and sends it to the service.
 * The action given as input fills an `ExecutionForm`, which holds the dates, cost, files and
 * checklist until saving. For a recurring action the reference dates are loaded on init and one of
 * them is preselected. Saving first takes in a checklist item still being typed, asks for
 * confirmation if the checklist fails, then sends the draft. Success closes the page; the error
 * that the date was already answered reloads the dates and leaves the page open.
 */
import { Component, computed, effect, inject, input, OnInit, signal, untracked } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Fact } from '@app/components/facts/fact';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { DateField } from '@app/components/form/date-field';
import { Field } from '@app/components/form/field';
import { formOf } from '@app/components/form/form-of';
import { FormPage } from '@app/components/form/form-page';
import { MoneyField } from '@app/components/form/money-field';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { IonIcon } from '@app/components/ion-icon';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { Actions } from '@app/core/actions';
import { injectToday, onNewDay } from '@app/core/clock';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { Loaded } from '@app/core/loaded';
import { injectPage } from '@app/core/navigation';
import { isOnline } from '@app/device/connection';
import { MaintenanceAction } from '@app/models/maintenance-action';
import { MaintenanceService } from '@app/services/maintenance.service';
import dayjs from '@app/util/dayjs';
import { ExecutionForm } from './execution-form';

/** Records that a maintenance action was done: when, for which date, what it cost, and how its checklist turned out. */
@Component({
  selector: 'page-create-maintenance-task',
  imports: [
    DateField,
    Fact,
    Field,
    FilePickerComponent,
    FormPage,
    Group,
    IonButton,
    IonCheckbox,
    IonIcon,
    IonInput,
    IonSpinner,
    MoneyField,
    ReactiveFormsModule,
    SelectField,
    StatusChip,
    TextArea,
  ],
  templateUrl: './create-maintenance-task-page.html',
  styleUrl: './create-maintenance-task-page.scss',
})
export class CreateMaintenanceTaskPage implements OnInit {
  readonly maintenanceAction = input.required<MaintenanceAction>();
  readonly page = injectPage();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly maintenanceService = inject(MaintenanceService);
  protected readonly condo = injectCondo();

  protected readonly form = formOf(this.maintenanceAction, (action) => new ExecutionForm(action));
  /**
   * Takes a function because the form depends on the required action input, which has no value yet
   * while the fields are set up.
   */
  private readonly draft = new Draft(() => this.form().task());
  protected readonly today = injectToday();
  protected readonly isListed = signal(false);
  protected readonly newItem = textControl();

  /** The dates that this execution may answer. */
  protected readonly referenceDates = new Loaded(() =>
    this.maintenanceService.getReferenceDatesOfActionId(this.condo._id, this.maintenanceAction()._id),
  );
  /**
   * The value stays the date as the service sent it, so it can go back unchanged; only the label
   * is formatted, such as 05/03/2024 - 08h. Until a list has been loaded there are no choices.
   */
  protected readonly dateChoices = computed(() =>
    (this.referenceDates.value() ?? []).map((date) => ({ value: date, label: dayjs(date).format('DD/MM/YYYY - HH[h]') })),
  );

  /**
   * The error state is read untracked, so that this read doesn't make a failing load run the
   * effect again and retry in a loop while online.
   */
  constructor() {
    // Opened in the cellar, saved on the way up.
    effect(() => isOnline() && untracked(() => this.referenceDates.status.isError()) && void this.getReferenceDates());
    // Whoever leaves the form open overnight hasn't picked yesterday.
    onNewDay((today, former) => {
      const { executedAt } = this.form().group.controls;
      // A date still equal to the former day counts as untouched and moves on: the 10th becomes
      // the 11th at midnight. If the 8th was picked, it stays.
      if (executedAt.value === former) {
        executedAt.setValue(today);
      }
    });
  }

  ngOnInit(): void {
    // The required input can be read from here on, which the constructor couldn't do. An action
    // without a recurrence rule asks for no dates.
    if (this.maintenanceAction().rrule) {
      void this.getReferenceDates();
    }
  }

  /**
   * Sets the reference date anew on each run, replacing one that was picked. Where the choice has
   * to stay, `save()` therefore calls `referenceDates.load()` directly.
   */
  protected async getReferenceDates(): Promise<void> {
    await this.referenceDates.load();
    // Without a list, the action's next execution stands in. An empty list doesn't fall back to
    // it: it gives '', and `task()` then leaves out `referenceExecutedAt`. If the first entry is
    // null, the second is taken.
    const [first, second] = this.referenceDates.value() ?? [this.maintenanceAction().nextExecution];
    this.form().group.controls.referenceCheckedAt.setValue(first || second || '');
  }

  protected pickChecklistItem(): void {
    // An empty field adds nothing, so `save()` can call this each time. The reset keeps a second
    // attempt after a failed save from adding the same item twice.
    if (this.newItem.value) {
      this.form().addItem(this.newItem.value);
      this.newItem.reset();
    }
  }

  protected async save(): Promise<void> {
    const form = this.form();
    // What stands in the field of a further item belongs to the checklist.
    this.pickChecklistItem();
    // Must follow the line above, to hold the item just added. The request sends the draft; this
    // copy is kept to compare the date asked for with the one that was stored.
    const task = form.task();
    // Only the action's own items decide whether to ask: one of them unticked brings up the
    // question, while an unticked extra item doesn't. A checklist without items counts as
    // conforming.
    const outcome = await this.actions.run({
      confirm: form.isConform()
        ? undefined
        : {
            title: 'Não conformidade',
            message: 'O checklist não está em conformidade!\nEnviar continuar mesmo assim?',
            no: 'Voltar',
            yes: 'Continuar',
          },
      loading: '',
      request: () => this.maintenanceService.createMaintenanceTask(this.condo._id, this.draft),
      failure: () => ({
        message: 'Não foi possível registrar esta execução. Verifique sua conexão e seus níveis de acesso e tente novamente.',
      }),
    });
    if (outcome.done) {
      await this.page.close();
      // Work of one day that two people write down answers one date.
      const { executedAt, referenceExecutedAt } = outcome.value;
      // Tells of a date that was asked for but not stored. If none was sent, there is nothing to
      // tell and no toast.
      if (executedAt && !referenceExecutedAt && task.referenceExecutedAt) {
        const next = dayjs(task.referenceExecutedAt).format('DD/MM');
        await this.dialogs.toast(
          `Já havia uma execução neste dia: esta foi salva sem data de referência, e a ação de ${next} continua a fazer.`,
          6000,
        );
      }
    } else if (outcome.error?.type === 'MAINTENANCE_DATE_ANSWERED') {
      // The answered date stays chosen: a hasty second tap mustn't take the next one, which would never come due then.
      await this.referenceDates.load();
    }
  }
}
