/*
 * Shows a form for the name and description of a maintenance plan and saves them as a new plan or
 * as a change to the one given. Whether the input holds a plan decides the title, the button, the
 * request and the error text alike. The form is filled before the draft is started, and saving
 * passes that draft to the service; the page then closes without a result.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { MaintenancePlan } from '@app/models/maintenance-plan';
import { MaintenanceService } from '@app/services/maintenance.service';

/** Creates a maintenance plan, or changes one. */
@Component({
  selector: 'page-create-maintenance-plan',
  imports: [Field, FormPage, TextArea],
  template: `
    <app-form-page
      [title]="(maintenancePlan() ? 'Alterar' : 'Criar') + ' plano de manutenção'"
      [button]="maintenancePlan() ? 'Salvar' : 'Criar'"
      [group]="form"
      [action]="saving"
      (saved)="page.close()"
    >
      <app-field label="Nome*" placeholder="Escreva o nome" errors="Nome é obrigatório" [control]="form.controls.name" />
      <app-text-area
        label="Descrição*"
        placeholder="Descreva o plano de manutenção..."
        errors="Descrição é obrigatória"
        [rows]="7"
        [control]="form.controls.description"
      />
    </app-form-page>
  `,
})
export class CreateMaintenancePlanPage implements OnInit {
  /** The plan to edit. Without it, the form creates one. */
  readonly maintenancePlan = input<MaintenancePlan>();
  readonly page = injectPage();

  private readonly condo = injectCondo();
  private readonly maintenanceService = inject(MaintenanceService);

  protected readonly form = new FormGroup({ name: textControl(Validators.required), description: textControl(Validators.required) });
  /**
   * Reads the form each time it is called, so it gives what has been typed by then and not the
   * empty values of the start.
   */
  private readonly draft = new Draft(() => this.form.getRawValue());
  protected readonly saving: Action<unknown> = {
    loading: '',
    request: () => {
      // Read at the moment of saving. The same draft serves both calls, and the id only tells
      // which plan to change.
      const plan = this.maintenancePlan();
      return plan
        ? this.maintenanceService.updateMaintenancePlan(this.condo._id, plan._id, this.draft)
        : this.maintenanceService.createMaintenancePlan(this.condo._id, this.draft);
    },
    timeout: 0,
    // A function, because the input isn't set yet when this field is initialised.
    failure: () => ({
      message: `Não foi possível ${this.maintenancePlan() ? 'atualizar' : 'criar'} o plano de manutenção, verifique sua conexão e tente novamente`,
    }),
  };

  ngOnInit(): void {
    // Done here and not in a constructor, where the input would still be undefined. Without a plan
    // the empty object changes nothing; from a plan only the name and description are taken, as
    // patchValue passes over fields without a control.
    this.form.patchValue(this.maintenancePlan() ?? {});
    // Follows the filling, so that an edit starts from the stored texts and not from empty ones.
    this.draft.start();
  }
}
