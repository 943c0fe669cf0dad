/*
 * Puts the vehicle form, the pictures and the choice of a person together into one record. The
 * form's rules and the body that is sent come from the vehicle-form helpers, while the page adds
 * what depends on its inputs: whether a residence is required, which brands are offered and how a
 * plate is tidied. Opening an existing vehicle fills the fields in a set order and then starts the
 * draft. Saving sends that draft and closes the gap between the ids sent and the objects the
 * CondoVehicle holds.
 */
import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { map, Observable } from 'rxjs';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { Field } from '@app/components/form/field';
import { choicesOf, SelectField } from '@app/components/form/select-field';
import { Group } from '@app/components/group/group';
import { IonIcon } from '@app/components/ion-icon';
import { SeparatorComponent } from '@app/components/separator/separator.component';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage, Navigation } from '@app/core/navigation';
import { CondoVehicle } from '@app/models/contact';
import { File } from '@app/models/file';
import { Residence } from '@app/models/residence';
import { User } from '@app/models/user';
import { Vehicle } from '@app/models/vehicle';
import { BICYCLE_BRANDS, MOTORCYCLE_BRANDS, VEHICLE_BRANDS, VEHICLES_COLORS_LABEL } from '@app/models/vehicle-tables';
import { ResidenceField } from '@app/pages/condo/residence-picker/residence-field';
import { HouseholdForm } from '@app/pages/modal/household-form/household-form';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { ResidenceService } from '@app/services/residence.service';
import { VehicleService } from '@app/services/vehicle.service';
import { createVehicleForm, vehicleBody } from './vehicle-form';

/** Registers a vehicle of a residence or of a visitor, or changes one, and closes with it. */
@Component({
  selector: 'page-create-vehicle',
  imports: [
    CustomLabelsPipe,
    Field,
    FilePickerComponent,
    Group,
    HouseholdForm,
    IonButton,
    IonIcon,
    IonItem,
    IonLabel,
    ResidenceField,
    SelectField,
    SeparatorComponent,
  ],
  templateUrl: './create-vehicle-page.html',
})
export class CreateVehiclePage implements OnInit {
  /** The vehicle to edit. Without it, the form creates one. */
  readonly vehicle = input<CondoVehicle>();
  /** The residence, if it is settled. Otherwise the form asks for it. */
  readonly vehicleResidence = input<Residence>();
  /** Whether the vehicle is a visitor's, which belongs to no residence and nobody in the condo. */
  readonly isVisitorVehicle = input(false);
  readonly page = injectPage<CondoVehicle>();

  private readonly navigation = inject(Navigation);
  private readonly residenceService = inject(ResidenceService);
  private readonly vehicleService = inject(VehicleService);
  protected readonly condo = injectCondo();

  protected readonly form = createVehicleForm();
  protected readonly pictures = signal<File[]>([]);
  /**
   * The last argument is true while there is no vehicle to edit, which makes the body leave out
   * empty optional values.
   */
  private readonly draft = new Draft(() => vehicleBody(this.form, this.pictures(), !this.vehicle()));
  protected readonly user = toSignal(this.form.controls.vehicleUser.valueChanges);
  /**
   * Undefined until the type first changes, although the form itself starts with CAR. The brands
   * fall back to the general table then, which is also the one for a car.
   */
  private readonly type = toSignal(this.form.controls.type.valueChanges);

  protected readonly types = choicesOf(Vehicle.TYPES_LABEL);
  protected readonly colors = choicesOf(VEHICLES_COLORS_LABEL);
  /**
   * Two types have their own table and the others share VEHICLE_BRANDS: MOTORCYCLE gives
   * MOTORCYCLE_BRANDS, TRUCK gives the shared one.
   */
  protected readonly brands = computed(() => {
    const tables: Record<string, typeof VEHICLE_BRANDS> = { MOTORCYCLE: MOTORCYCLE_BRANDS, BICYCLE: BICYCLE_BRANDS };
    return choicesOf(tables[this.type() ?? ''] ?? VEHICLE_BRANDS);
  });
  /** People write the hyphen of the plate; the registers don't. One that was stored too long is for them to shorten. */
  protected readonly asPlate = (text: string) => {
    // Typing abc-1d23 gives ABC1D23.
    const plate = text.toUpperCase().replace(/[^A-Z\d]/g, '');
    // A stored plate of eight characters is shown in full while the field is untouched, and the
    // form's limit of seven marks it as wrong. Once the field is dirty, anything past the seventh
    // character is cut.
    return this.form.controls.plate.dirty ? plate.slice(0, 7) : plate;
  };
  protected readonly asChassis = (text: string) => text.toUpperCase();

  ngOnInit(): void {
    const { controls } = this.form;
    const vehicle = this.vehicle();
    if (this.isVisitorVehicle()) {
      // Clearing the validators doesn't recompute the validity by itself. Setting the value right
      // after does, so this has to stay before it.
      controls.residence.clearValidators();
    }
    controls.residence.setValue(vehicle?.residence ?? this.vehicleResidence() ?? null);
    if (vehicle) {
      const { type, plate, chassis, model, color, brand, user, pictures } = vehicle;
      // The type goes first because changing it resets the brand. Set after the patch below, it
      // would wipe the brand just filled in.
      controls.type.setValue(type);
      // The person is called user on the vehicle but vehicleUser in the form, so the name is
      // translated here and back again in save.
      this.form.patchValue({ plate, chassis, model, color, brand, vehicleUser: user });
      this.pictures.set(pictures);
      this.draft.start();
    }
  }

  protected async selectVehicleUser(): Promise<void> {
    const person = await this.navigation.openModal('ModalResidentPicker');
    // An empty answer from the picker sets null, which drops a person chosen earlier.
    this.form.controls.vehicleUser.setValue(person ? new User(person) : null);
  }

  protected readonly save = (): Observable<CondoVehicle> => {
    const vehicle = this.vehicle();
    const { residence, vehicleUser: user } = this.form.getRawValue();
    // The draft carries the residence as an id, so the object from the form is put over it, along
    // with the person.
    const saved = (_id: string) => new CondoVehicle({ ...vehicle, ...this.draft.read(), _id, residence, user });
    if (vehicle) {
      return this.vehicleService.updateVehicle(this.condo._id, vehicle._id, this.draft).pipe(map(() => saved(vehicle._id)));
    }
    // The residence decides the request: with one, the vehicle is added to it, and without one, as
    // a visitor's may be, it is created in the condo alone.
    const created = residence
      ? this.residenceService.addVehicle(this.condo._id, residence._id, this.draft)
      : this.vehicleService.createVehicle(this.condo._id, this.draft);
    return created.pipe(map(({ _id }) => saved(_id)));
  };
}
