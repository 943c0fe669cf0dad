/*
 * Lists the vehicles of a condo and lets them be opened, edited and deleted through a shared
 * register component. The page supplies the parts that are special to vehicles: the query, the
 * row's template, the form and the removal. The Register object is handed to the component and
 * also used by the row, which asks it whether it may be opened and has it show the actions.
 */
import { Component, inject } from '@angular/core';
import { RecordRow } from '@app/components/record-row/record-row';
import { RowIcon } from '@app/components/record-row/row-icon';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { CondoVehicle } from '@app/models/contact';
import { VEHICLE_ICONS } from '@app/models/vehicle';
import { CondoRegister } from '@app/pages/condo/register/condo-register';
import { Register } from '@app/pages/condo/register/register';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { VehicleService } from '@app/services/vehicle.service';
import { FILE, NAME } from '@app/util/selections';

/**
 * The populated fields feed the page: the unit's identification stands in the row and among the
 * texts of textsOf, and the person's name in the row. A field dropped from a selection would go
 * missing there without a compile error.
 */
const QUERY = {
  residence: { $ne: 'null' },
  $populate: [
    { path: 'residence', select: 'identification type block lot address number' },
    { path: 'pictures', select: FILE },
    { path: 'user', select: NAME },
  ],
};

/** Every vehicle of the condo's households. */
@Component({
  selector: 'condo-vehicles-page',
  imports: [CondoRegister, CustomLabelsPipe, RecordRow, RowIcon],
  template: `
    <condo-register searchText="Veículo" emptyText="Não há veículos." [register]="register">
      <ng-template #row let-vehicle>
        <record-row [icon]="iconOf(vehicle)" [canOpen]="register.canWrite()" (open)="register.showActionSheet(vehicle)">
          <strong>{{ vehicle.plate || vehicle.chassis }} - {{ vehicle.model }}</strong>
          <span>{{ vehicle.brand }}{{ vehicle.brand && vehicle.color && ' - ' }}{{ vehicle.color }}</span>
          <small><row-icon name="home-outline" /> : {{ vehicle.residence?.identification }}</small>
          @if (vehicle.parkingSpot) {
            <small><row-icon name="pin-outline" /> : {{ vehicle.parkingSpot }}</small>
          }
          @if (vehicle.user; as person) {
            <small>{{ 'resident' | customLabelsPipe: false : true }}: {{ person.firstName }} {{ person.lastName }}</small>
          }
        </record-row>
      </ng-template>
    </condo-register>
  `,
})
export class CondoVehiclesPage {
  readonly page = injectPage();

  private readonly condo = injectCondo();
  private readonly navigation = inject(Navigation);
  private readonly service = inject(VehicleService);

  /**
   * A type without an icon of its own gets that of a car, so a row isn't left without one.
   */
  protected readonly iconOf = ({ type }: CondoVehicle) => VEHICLE_ICONS[type] ?? VEHICLE_ICONS.CAR;
  protected readonly register = new Register<CondoVehicle>({
    thing: 'veículo',
    // The condo's id is read when the function runs, not when the register is created.
    load: () => this.service.getVehiclesFromCondo(this.condo._id, QUERY),
    change: 'VEHICLES-CHANGED',
    timeout: 10_000,
    pause: 1700,
    isLarge: true,
    // A vehicle may come without its unit, hence the optional access; the array can then hold
    // undefined.
    textsOf: ({ plate, residence, brand, model, color, typeLabel }) => [plate, residence?.identification, brand, model, color, typeLabel],
    openForm: (vehicle) => this.navigation.openModal('CreateVehiclePage', { vehicle }),
    removal: ({ _id }) => this.service.deleteVehicleFromCondo(this.condo._id, _id),
  });

  ionViewWillEnter(): void {
    // Ionic keeps a page alive beneath others and calls this hook at every entry, so the list is
    // loaded again on the way back too.
    void this.register.load();
  }
}
