/*
 * Draws vehicles and lets them be added, edited and removed through the inherited steps, for a
 * residence or for a visitor. Whether a residence is set decides which service removes a vehicle;
 * `isVisitorVehicle` is only handed on to the form. Without a residence, write access is left to
 * the admins and owners of the condo, since the other two checks in `hasWriteAccess` need one.
 */
import { Component, inject, input, output } from '@angular/core';
import { map, Observable } from 'rxjs';
import { RecordRow } from '@app/components/record-row/record-row';
import { CondoVehicle } from '@app/models/contact';
import { isManager } from '@app/models/user';
import { VEHICLE_ICONS } from '@app/models/vehicle';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { ResidenceService } from '@app/services/residence.service';
import { VehicleService } from '@app/services/vehicle.service';
import { HouseholdList } from './household-list';
import { HouseholdRegister } from './household-register';

/** The vehicles of a residence or, with `isVisitorVehicle` and without a residence, those of one visitor. */
@Component({
  selector: 'app-vehicle-list',
  imports: [CustomLabelsPipe, HouseholdList, RecordRow],
  template: `
    <household-list heading="Veículos" things="veículos" [isEmpty]="!vehicles().length" [canWrite]="hasWriteAccess()" (add)="create()">
      @for (vehicle of vehicles(); track vehicle) {
        <record-row [icon]="icons[vehicle.type]" [canOpen]="hasWriteAccess()" (open)="showOptions(vehicle)">
          <strong>{{ vehicle.plate || vehicle.chassis }}</strong>
          <span>{{ vehicle.brand }} - {{ vehicle.model }}{{ vehicle.color && ' - ' + vehicle.color }}</span>
          <small class="muted">Vaga de garagem: {{ vehicle.parkingSpot || 'Não informado' }}</small>
          @if (vehicle.user; as person) {
            <small class="muted">{{ 'resident' | customLabelsPipe: false : true }}: {{ person.firstName }} {{ person.lastName }}</small>
          }
        </record-row>
      }
    </household-list>
  `,
})
export class VehicleList extends HouseholdRegister<CondoVehicle> {
  readonly vehicles = input<readonly CondoVehicle[]>([]);
  readonly isVisitorVehicle = input(false);

  readonly vehicleCreated = output<CondoVehicle>();
  readonly vehicleUpdated = output<CondoVehicle>();
  readonly vehicleDeleted = output<CondoVehicle>();
  protected readonly events = { created: this.vehicleCreated, updated: this.vehicleUpdated, deleted: this.vehicleDeleted };

  private readonly residenceService = inject(ResidenceService);
  private readonly vehicleService = inject(VehicleService);
  protected readonly icons = VEHICLE_ICONS;

  /** The people of a residence add and remove vehicles; what stands in the register is for the managers to change. */
  protected override canEdit(): boolean {
    // Bears on the edit button alone, and `showOptions` asks it only after `hasWriteAccess`.
    // Somebody who may write but is no manager gets a menu with just "Remover veículo".
    return isManager(this.user());
  }

  protected nounOf(): string {
    return 'veículo';
  }

  protected openForm(vehicle?: CondoVehicle): Promise<CondoVehicle | undefined> {
    return this.navigation.openModal('CreateVehiclePage', {
      vehicle,
      vehicleResidence: this.residence(),
      isVisitorVehicle: this.isVisitorVehicle(),
    });
  }

  protected removal(vehicle: CondoVehicle): Observable<CondoVehicle> {
    const [condo, residence] = [this.condo()._id, this.residence()];
    // The residence is read once above, so that the check and the id come from the same one. If it
    // is set, the vehicle is removed from that residence; if not, from the condo by its own id.
    const removed = residence
      ? this.residenceService.removeVehicle(condo, residence._id, vehicle._id)
      : this.vehicleService.deleteVehicleFromCondo(condo, vehicle._id);
    // Neither service's answer is passed on: the event tells the vehicle that was tapped.
    return removed.pipe(map(() => vehicle));
  }
}
