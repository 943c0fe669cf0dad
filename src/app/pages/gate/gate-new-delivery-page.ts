/*
 * Sets the shared gate form up for parcels. The constructor fixes the kind and fills in a title
 * and a message, which ngOnInit of the base replaces when a record is edited.
 */
import { Component, inject } from '@angular/core';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { idOf } from '@app/models/entity';
import { ownMessage, usualMessage } from './delivery-message';
import { GATE_FORM, GateForm } from './gate-form';

/** Registers a parcel that has arrived for a unit, or corrects one. */
@Component({
  selector: 'gate-new-delivery-page',
  imports: GATE_FORM,
  templateUrl: './gate-form.html',
})
export class GateNewDeliveryPage extends GateForm {
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);

  protected readonly words = { created: 'Nova encomenda', edited: 'Editar encomenda', noUnit: '* Selecione uma residência' };
  protected override readonly hasTags = true;

  constructor() {
    super();
    // Works only after super(), which creates `texts` and `condo`. If ownMessage gives nothing, or
    // an empty text, usualMessage steps in.
    this.texts.setValue({
      portariaType: 'DELIVERY',
      title: 'Recebimento de encomenda',
      description: ownMessage(this.condo) || usualMessage(this.condo),
    });
  }

  /** A parcel is for one unit: another choice takes the place of the first. */
  protected async selectResidences(): Promise<void> {
    const chosen = this.checkedResidences.value;
    // A picker that yields nothing becomes an empty array, so `picked` is undefined and the former
    // choice stays.
    const [picked] =
      (await this.navigation.openModal('ResidencePickerModal', {
        canGetResidencesWithoutCondoUser: this.session.user!.isJanitorOnCondo(this.condo._id),
        condoIdParam: this.condo._id,
        residencesToHide: chosen.map(idOf),
      })) ?? [];
    if (picked) {
      // Only the first unit is replaced: with A and B chosen, picking C gives C and B; with none
      // chosen, C alone.
      this.checkedResidences.setValue([picked, ...chosen.slice(1)]);
    }
  }
}
