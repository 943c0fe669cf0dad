import { Component, inject, input, OnInit } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { Once } from '@app/core/once';
import { MaintenancePlan } from '@app/models/maintenance-plan';
import { MaintenanceService } from '@app/services/maintenance.service';
import { changesOf } from '@app/util/changes';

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
  private readonly once = new Once();

  protected readonly form = new FormGroup({ name: textControl(Validators.required), description: textControl(Validators.required) });
  protected readonly saving: Action<unknown> = {
    loading: '',
    request: () => {
      const plan = this.maintenancePlan();
      const body = this.form.getRawValue();
      return plan
        ? this.maintenanceService.updateMaintenancePlan(this.condo._id, plan._id, changesOf(plan, body))
        : this.maintenanceService.createMaintenancePlan(this.condo._id, body, this.once);
    },
    timeout: 0,
    failure: () => ({
      message: `Não foi possível ${this.maintenancePlan() ? 'atualizar' : 'criar'} o plano de manutenção, verifique sua conexão e tente novamente`,
    }),
  };

  ngOnInit(): void {
    this.form.patchValue(this.maintenancePlan() ?? {});
  }
}
