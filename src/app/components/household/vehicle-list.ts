import { Component, inject, input, output } from '@angular/core';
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
        <record-row [icon]="icons[vehicle.type]" [canOpen]="hasWriteAccess()" (open)="showVehicleOptions(vehicle)">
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
export class VehicleList extends HouseholdRegister {
  readonly vehicles = input<readonly CondoVehicle[]>([]);
  readonly isVisitorVehicle = input(false);

  readonly vehicleCreated = output<CondoVehicle>();
  readonly vehicleUpdated = output<CondoVehicle>();
  readonly vehicleDeleted = output<CondoVehicle>();

  private readonly residenceService = inject(ResidenceService);
  private readonly vehicleService = inject(VehicleService);
  protected readonly icons = VEHICLE_ICONS;

  protected async showVehicleOptions(vehicle: CondoVehicle): Promise<void> {
    await this.showOptions(
      ...(isManager(this.user()) ? [{ text: 'Editar veículo', icon: 'create', handler: () => void this.edit(vehicle) }] : []),
      { text: 'Remover veículo', icon: 'trash', handler: () => void this.delete(vehicle) },
    );
  }

  protected async create(): Promise<void> {
    const created = await this.openForm();
    if (created) {
      this.vehicleCreated.emit(created);
    }
  }

  protected async edit(vehicle: CondoVehicle): Promise<void> {
    const updated = await this.openForm(vehicle);
    if (updated) {
      this.vehicleUpdated.emit(updated);
    }
  }

  private openForm(vehicle?: CondoVehicle): Promise<CondoVehicle | undefined> {
    return this.navigation.openModal('CreateVehiclePage', {
      vehicle,
      vehicleResidence: this.residence(),
      isVisitorVehicle: this.isVisitorVehicle(),
    });
  }

  protected async delete(vehicle: CondoVehicle): Promise<void> {
    const [condo, residence] = [this.condo()._id, this.residence()];
    const isGone = await this.remove(
      'Remover veículo',
      `Você realmente deseja excluir este veículo da(o) ${this.residenceWord()}?`,
      'Não foi possível remover o veículo, tente novamente',
      () =>
        residence
          ? this.residenceService.removeVehicle(condo, residence._id, vehicle._id)
          : this.vehicleService.deleteVehicleFromCondo(condo, vehicle._id),
    );
    if (isGone) {
      this.vehicleDeleted.emit(vehicle);
    }
  }
}
