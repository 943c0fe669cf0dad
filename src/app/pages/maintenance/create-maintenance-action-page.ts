/*
 * Edits one action of a maintenance plan, or creates one when no action is given. An ActionForm
 * holds the controls and the draft; this page adds the choices for its selects and the request
 * that saves the draft. The inputs are read only inside functions, because a required input has no
 * value yet while the class is being constructed.
 */
import { Component, computed, inject, input, viewChild } from '@angular/core';
import { DateField } from '@app/components/form/date-field';
import { watchControl } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { formOf } from '@app/components/form/form-of';
import { FormPage } from '@app/components/form/form-page';
import { MoneyField } from '@app/components/form/money-field';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { TextListField } from '@app/components/form/text-list-field';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { FREQ_INTEGER_VALUES, HOURS, MaintenanceAction, MONTHS, WEEK_DAYS } from '@app/models/maintenance-action';
import { MaintenancePlan } from '@app/models/maintenance-plan';
import { MaintenanceService } from '@app/services/maintenance.service';
import { ActionForm } from './action-form';

/**
 * The value is the place in the list, counted from 0, as ActionForm holds it. The third month is 2
 * here and becomes 3 only when ActionForm builds the rule.
 */
const choicesOf = (names: readonly string[]) => names.map((label, value) => ({ value, label }));

/** Adds something to a maintenance plan that is to be done again and again, or changes it. */
@Component({
  selector: 'page-create-maintenance-action',
  imports: [DateField, Field, FormPage, MoneyField, SelectField, TextArea, TextListField],
  templateUrl: './create-maintenance-action-page.html',
  styles: `
    app-text-list-field {
      margin-bottom: var(--app-space-5);
    }
  `,
})
export class CreateMaintenanceActionPage {
  readonly maintenancePlan = input.required<MaintenancePlan>();
  /** The action to edit. Without it, the form creates one. */
  readonly maintenanceAction = input<MaintenanceAction>();
  readonly page = injectPage();

  private readonly condo = injectCondo();
  private readonly maintenanceService = inject(MaintenanceService);
  /**
   * Undefined until the view exists, hence the optional call when saving.
   */
  private readonly checklist = viewChild(TextListField);

  /**
   * The plan's id is read inside the callback, which must not run before the inputs are set.
   */
  protected readonly form = formOf(this.maintenanceAction, (action) => new ActionForm(this.maintenancePlan()._id, action));
  /**
   * The form is itself a signal value, so the control is looked up in a computed and follows the
   * form if that is built anew.
   */
  private readonly unit = watchControl(computed(() => this.form().recurrence.controls.freq));
  /**
   * Hours matter only to an hourly rule: for any other unit ActionForm leaves byhour out.
   */
  protected readonly isHourly = computed(() => this.unit()?.control.value === FREQ_INTEGER_VALUES.hour);
  /**
   * The order counts, as the place is stored as freq: 0 is a year and 4 an hour, just as in the
   * unit names of ActionForm.
   */
  protected readonly units = choicesOf(['Ano(s)', 'Mês(es)', 'Semana(s)', 'Dia(s)', 'Hora(s)']);
  protected readonly weekDays = choicesOf(WEEK_DAYS);
  protected readonly months = choicesOf(MONTHS);
  protected readonly hours = choicesOf(HOURS);
  protected readonly minutes = [0, 15, 30, 45, 59];

  protected readonly saving: Action<unknown> = {
    loading: '',
    // The order matters: the draft takes its steps from the checklist signal, so text added after
    // the service call could be left out.
    request: () => {
      // What stands in the field of the checklist belongs to it.
      this.checklist()?.add();
      const action = this.maintenanceAction();
      const { draft } = this.form();
      // Creating takes no plan id here because the draft of a new action already carries it as
      // maintenancePlan.
      return action
        ? this.maintenanceService.updateMaintenanceAction(this.condo._id, action._id, draft)
        : this.maintenanceService.createMaintenanceAction(this.condo._id, draft);
    },
    timeout: 0,
    // Worded when the failure happens, since the input can't yet tell an edit from a creation
    // while this field is initialised.
    failure: () => ({
      message: `Não foi possível ${this.maintenanceAction() ? 'atualizar' : 'criar'} a ação de manutenção, verifique sua conexão e tente novamente`,
    }),
  };
}
