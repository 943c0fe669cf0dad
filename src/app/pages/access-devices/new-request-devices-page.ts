/*
 * Creates or edits a device request, depending on whether one is passed in. The unit drives the
 * rest of the form: each time it is set, the chosen person and vehicle are emptied and the lists
 * of that unit's people and vehicles are loaded. When editing, the form is filled after that
 * emptying, and choices missing from the loaded lists are dropped. Staff pick the unit in a modal,
 * residents choose among their own. Submitting sends the form's draft by one of three service
 * calls and closes the page when that succeeds.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map, Observable } from 'rxjs';
import { FaceField } from '@app/components/face-field/face-field';
import { isInvalid } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { LoadedSelectField } from '@app/components/form/loaded-select-field';
import { PickField } from '@app/components/form/pick-field';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { Header } from '@app/components/header/header';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Loaded } from '@app/core/loaded';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { CondoVehicle } from '@app/models/contact';
import { DeviceRequest } from '@app/models/device-request';
import { DEVICE_TYPES_LABEL, devicesFor } from '@app/models/device-type';
import { idOf } from '@app/models/entity';
import { isWorker, User } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { AccessDevicesService } from '@app/services/access-devices.service';
import { ResidenceService } from '@app/services/residence.service';
import { DeviceRequestForm, QUANTITY_ERRORS } from './device-request-form';

/** Empties a field whose choice isn't listed any more: the person may have moved out, or the vehicle may have been sold. */
function dropUnlisted(control: FormControl<string>, list?: readonly { _id: string }[]): void {
  // Without a list, ?. yields undefined and the choice stays, so a list that isn't there wipes
  // nothing. An empty list does empty the field, because every() is true for it. For example, 'u1'
  // against a list holding only 'u2' becomes ''.
  if (list?.every(({ _id }) => _id !== control.value)) {
    control.setValue('');
  }
}

/** Asks the condo for devices that open its doors and gates to somebody of a unit, or changes what was asked for. */
@Component({
  selector: 'new-request-devices-page',
  imports: [
    CustomLabelsPipe,
    FaceField,
    Field,
    FormFrame,
    Header,
    IonButton,
    IonContent,
    LoadedSelectField,
    PickField,
    SelectField,
    TextArea,
  ],
  templateUrl: './new-request-devices-page.html',
  styles: `
    app-pick-field {
      margin-bottom: var(--app-space-4);
    }
    .prompt {
      width: 100%;
      min-height: var(--app-target);
      padding: var(--app-space-4);
      background: none;
      font: inherit;
    }
  `,
})
export class NewRequestDevicesPage implements OnInit {
  /** The request to edit. Without it, the form creates one. */
  readonly request = input<DeviceRequest>();
  /**
   * Closes with true after a successful submit, which tells the opener that something was saved.
   */
  readonly page = injectPage<boolean>();

  private readonly accessDevices = inject(AccessDevicesService);
  private readonly actions = inject(Actions);
  private readonly navigation = inject(Navigation);
  private readonly residenceService = inject(ResidenceService);
  private readonly user = inject(SessionService).user!;
  protected readonly condo = injectCondo();
  protected readonly isWorker = isWorker(this.user);

  protected readonly form = new DeviceRequestForm();
  protected readonly fields = this.form.group.controls;
  /**
   * Reads the raw value instead of the emitted one, which would leave out disabled controls. The
   * initial value covers the time before the first change.
   */
  protected readonly chosen = toSignal(this.form.group.valueChanges.pipe(map(() => this.form.group.getRawValue())), {
    initialValue: this.form.group.getRawValue(),
  });
  protected readonly isInvalid = isInvalid(this.form.group);
  protected readonly quantityErrors = QUANTITY_ERRORS;

  protected readonly deviceTypes = devicesFor(this.condo).map((value) => ({ value, label: DEVICE_TYPES_LABEL[value] }));
  /** Residents ask for their own units. */
  protected readonly userResidences = this.isWorker
    ? []
    : this.user.getResidences().map((residence) => ({ value: residence, label: residence.identification }));

  /**
   * Reads the unit at the time of each load, so one Loaded serves whichever unit is chosen.
   */
  protected readonly residents = new Loaded<readonly User[]>(() =>
    this.residenceService.getResidenceUsers(this.condo._id, idOf(this.fields.residence.value)),
  );
  /**
   * Bicycles are left out unless the unit is still the one of the edited request. Otherwise a
   * request made for a bicycle would lose its vehicle in dropUnlisted() as soon as it is opened.
   */
  protected readonly condoVehicles = new Loaded<readonly CondoVehicle[]>(() =>
    this.residenceService
      .getVehicles(this.condo._id, idOf(this.fields.residence.value))
      .pipe(map(({ items }) => (this.isOfRequest() ? items : items.filter(({ type }) => type !== 'BICYCLE')))),
  );
  protected readonly nameOfResident = ({ fullName }: User) => fullName;
  protected readonly nameOfVehicle = ({ model, plate }: CondoVehicle) => `${model} - ${plate}`;

  /**
   * Subscribes before ngOnInit() sets the first unit, so that this first value loads the household
   * too.
   */
  constructor() {
    this.fields.residence.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => {
      // People and vehicles of the former unit don't belong to the new one.
      this.form.group.patchValue({ _user: '', condoVehicle: '' });
      void this.loadHousehold();
    });
  }

  /**
   * The request input is bound only by now, not in the constructor. For a resident, the unit is
   * looked up by _id among the own ones, so that the form holds the same object as the options do.
   * If it isn't among them, the unit becomes null and the required validator marks the form
   * invalid.
   */
  ngOnInit(): void {
    const request = this.request();
    const own = this.userResidences.map(({ value }) => value);
    if (request) {
      const { residence } = request;
      this.form.fill(request, this.isWorker ? residence : (own.find(({ _id }) => _id === residence?._id) ?? null));
    } else {
      // A resident starts with the first own unit. For staff the list is empty, so the unit is
      // null until they pick one.
      this.fields.residence.setValue(own[0] ?? null);
    }
  }

  /** Whether the chosen unit is still that of the request: what it asks for may be a bicycle's. */
  private isOfRequest(): boolean {
    return idOf(this.request()?.residence) === this.fields.residence.value?._id;
  }

  /**
   * Does nothing without a unit. Both lists load side by side, and the choices are checked only
   * after both have finished. By then fill() has long put the request's person and vehicle back,
   * as it does so in the same run that sets the unit.
   */
  private async loadHousehold(): Promise<void> {
    if (this.fields.residence.value) {
      await Promise.all([this.residents.load(), this.condoVehicles.load()]);
      dropUnlisted(this.fields._user, this.residents.value());
      dropUnlisted(this.fields.condoVehicle, this.condoVehicles.value());
    }
  }

  protected async selectResidence(): Promise<void> {
    // Leaving the modal without a result gives an empty array, so the former unit and its
    // household stay.
    const [residence] = (await this.navigation.openModal('ResidencePickerModal')) ?? [];
    if (residence) {
      this.fields.residence.setValue(residence);
    }
  }

  /**
   * Closes the page only when the action reports done. Otherwise the page stays open with
   * everything that was entered.
   */
  protected async submit(): Promise<void> {
    const request = this.request();
    const { done } = await this.actions.run({
      loading: 'Solicitando...',
      request: () => this.save(request),
      timeout: 0,
      failure: () => ({
        message: `Não foi possível ${request ? 'editar' : 'criar'} a solicitação, verifique sua conexão e tente novamente`,
      }),
    });
    if (done) {
      await this.page.close(true);
    }
  }

  /**
   * Needs a chosen unit, as the ! on its value shows. A new request is created under that unit for
   * staff and residents alike. An edit by staff is addressed by condo and request alone, while an
   * edit by a resident also names the unit.
   */
  private save(request?: DeviceRequest): Observable<unknown> {
    const [condo, unit, { draft }] = [this.condo._id, this.fields.residence.value!._id, this.form];
    if (!request) {
      return this.accessDevices.createDeviceRequest(condo, unit, draft);
    }
    return this.isWorker
      ? this.accessDevices.updateRequest(condo, request._id, draft)
      : this.accessDevices.updateResidenceRequest(condo, unit, request._id, draft);
  }
}
