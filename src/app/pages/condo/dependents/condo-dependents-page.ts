/*
 * Lists the dependents of a condo in a searchable register, and hands that register the functions
 * for loading, opening, editing and removing one. Rows differ by right: with canWrite() a tap
 * opens the action sheet, without it a button in the row leads straight to the details. The first
 * action given to the register ends in the same showDependentDetails. The fields build on each
 * other, so condo has to come before noun, and noun before register.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { map } from 'rxjs';
import { IonIcon } from '@app/components/ion-icon';
import { RecordRow } from '@app/components/record-row/record-row';
import { RowIcon } from '@app/components/record-row/row-icon';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { Dependent } from '@app/models/dependent';
import { CondoRegister } from '@app/pages/condo/register/condo-register';
import { WITH_PICTURE_AND_RESIDENCE } from '@app/pages/condo/register/query';
import { Register } from '@app/pages/condo/register/register';
import { PhonePipe } from '@app/pipes/phone.pipe';
import { DependentService } from '@app/services/dependent.service';

/** The families of all households or, in a business condo, their employees. */
@Component({
  selector: 'condo-dependents-page',
  imports: [CondoRegister, IonButton, IonIcon, PhonePipe, RecordRow, RowIcon],
  template: `
    <condo-register searchText="Pesquise aqui..." [emptyText]="'Nenhum ' + noun + ' cadastrado.'" [register]="register">
      <ng-template #row let-dependent>
        <record-row
          [picture]="dependent.picture"
          [enlargesEmpty]="true"
          [canOpen]="register.canWrite()"
          (open)="register.showActionSheet(dependent)"
        >
          <strong>{{ dependent.name }}</strong>
          <span><row-icon name="call-outline" /> {{ (dependent.phone | phonePipe) || 'Telefone não informado' }}</span>
          <small>RG: {{ dependent.rg || 'Não informado' }} - CPF: {{ dependent.cpf || 'Não informado' }}</small>
          <small><row-icon name="home-outline" /> {{ dependent.residence?.identification }}</small>
          @if (!register.canWrite()) {
            <ion-button end fill="clear" [attr.aria-label]="'Ver detalhes do ' + noun" (click)="showDependentDetails(dependent)">
              <ion-icon slot="icon-only" name="person-outline" aria-hidden="true" />
            </ion-button>
          }
        </record-row>
      </ng-template>
    </condo-register>
  `,
})
export class CondoDependentsPage {
  readonly page = injectPage();

  private readonly condo = injectCondo();
  private readonly navigation = inject(Navigation);
  private readonly service = inject(DependentService);

  protected readonly noun = this.condo.dependentWord;
  protected readonly register = new Register<Dependent>({
    thing: this.noun,
    // The service wraps the list in an object; the register gets only its items.
    load: () => this.service.get(this.condo._id, WITH_PICTURE_AND_RESIDENCE).pipe(map(({ items }) => items)),
    change: 'DEPENDENTS-CHANGED',
    timeout: 20_000,
    pause: 600,
    // A dependent without a residence gives undefined as the last text instead of failing.
    textsOf: ({ name, kinship, rg, cpf, residence }) => [name, kinship, rg, cpf, residence?.identification],
    firstAction: (dependent) => ({
      text: `Ver detalhes do ${this.noun}`,
      icon: 'person-outline',
      // The arrow function keeps this bound to the page, whoever calls the handler.
      handler: () => this.showDependentDetails(dependent),
    }),
    openForm: (dependent) => this.navigation.openModal('CreateDependentPage', { dependent }),
    removal: ({ _id }) => this.service.delete(this.condo._id, _id),
  });

  /** Whatever happens there, this page loads again when it comes back. */
  protected showDependentDetails(dependent: Dependent): void {
    // The push is not awaited, as nothing here depends on its outcome.
    void this.navigation.push('DependentDetailsPage', { dependent });
  }

  /**
   * Ionic runs this before each entry, also on the way back from the details, while the
   * constructor runs just once for a page that stays in the stack.
   */
  ionViewWillEnter(): void {
    void this.register.load();
  }
}
