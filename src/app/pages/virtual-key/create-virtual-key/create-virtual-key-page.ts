/*
 * Creates a virtual key or edits an existing one, with an optional place that limits its use by
 * distance. The toggle for the place drives an effect that switches the three place controls on
 * and off, and the phone's position can fill in the coordinates. What gets saved is a draft that
 * draws on body(); save hands it to update or create, depending on whether a key came in.
 */
import { Component, effect, inject, input, OnInit, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { Observable } from 'rxjs';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { LoadedSelectField } from '@app/components/form/loaded-select-field';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { IonIcon } from '@app/components/ion-icon';
import { RowIcon } from '@app/components/record-row/row-icon';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { Loaded } from '@app/core/loaded';
import { injectPage } from '@app/core/navigation';
import { idOf } from '@app/models/entity';
import { KEY_ICONS, VirtualKey } from '@app/models/virtual-key';
import { ActuatorService } from '@app/services/actuator.service';
import { CameraService } from '@app/services/camera.service';
import { PhonePosition } from '@app/services/phone-position';
import { VirtualKeyService } from '@app/services/virtual-key.service';

/** For people who don't see the drawings. */
const ICON_NAMES: Record<VirtualKey['icon'], string> = {
  male: 'Homem',
  user: 'Pessoa',
  users: 'Grupo',
  car: 'Carro',
  motorcycle: 'Moto',
  truck: 'Caminhão',
  bicycle: 'Bicicleta',
  'shopping-cart': 'Carrinho de compras',
};

/** Not asked for until the key wants a place. */
const placeControl = (least: number, most = Infinity) =>
  new FormControl<number | ''>(
    { value: '', disabled: true },
    { nonNullable: true, validators: [Validators.required, Validators.min(least), Validators.max(most)] },
  );

/** Makes a virtual key or changes one. Closes with true once it is saved. */
@Component({
  selector: 'page-create-virtual-key',
  imports: [Field, FormPage, Group, IonButton, IonIcon, IonItem, IonSpinner, IonToggle, LoadedSelectField, ReactiveFormsModule, RowIcon],
  templateUrl: './create-virtual-key-page.html',
  styleUrl: './create-virtual-key-page.scss',
})
export class CreateVirtualKeyPage implements OnInit {
  /** The key to edit. Without it, the form creates one. */
  readonly virtualKey = input<VirtualKey>();
  readonly page = injectPage<true>();

  private readonly actuatorService = inject(ActuatorService);
  private readonly cameraService = inject(CameraService);
  private readonly dialogs = inject(Dialogs);
  private readonly phonePosition = inject(PhonePosition);
  private readonly virtualKeyService = inject(VirtualKeyService);
  private readonly condo = injectCondo();

  /**
   * Disabled controls don't count towards the form's validity. So a key without a place can be
   * saved with the three numbers blank, although each of them is required.
   */
  protected readonly form = new FormGroup({
    name: textControl(Validators.required),
    actuator: textControl(Validators.required),
    camera: textControl(),
    icon: textControl(Validators.required) as FormControl<VirtualKey['icon']>,
    geoLocation: new FormControl(false, { nonNullable: true }),
    maxDistance: placeControl(0),
    latitude: placeControl(-90, 90),
    longitude: placeControl(-180, 180),
  });
  /**
   * Undefined until the toggle first emits, which the effect treats like off. It has to listen
   * before ngOnInit, whose patch is the emission that tells it about an edited key's place.
   */
  protected readonly hasPlace = toSignal(this.form.controls.geoLocation.valueChanges);
  protected readonly chosenIcon = toSignal(this.form.controls.icon.valueChanges);
  protected readonly isLocating = signal(false);
  /**
   * Given a function, not a value, so that the form can be read again whenever the draft needs it.
   */
  private readonly draft = new Draft(() => this.body());

  protected readonly icons = Object.entries(KEY_ICONS).map(([code, drawing]) => {
    const icon = code as VirtualKey['icon'];
    return { code: icon, drawing, name: ICON_NAMES[icon] };
  });
  protected readonly actuators = new Loaded(() => this.actuatorService.get(this.condo._id, { $select: 'name' }));
  protected readonly cameras = new Loaded(() => this.cameraService.get(this.condo._id, { $select: 'name' }));
  protected readonly nameOf = ({ name }: { name: string }) => name;

  protected readonly saving: Action<unknown> = {
    loading: '',
    // The observable is built anew for each run, so a repeated try reads the current key and goes
    // through the draft again.
    request: () => this.save(),
    timeout: 0,
    success: () => (this.virtualKey() ? 'Chave atualizada com sucesso' : 'Chave registrada com sucesso'),
    successDuration: 2500,
    failure: () => ({ message: 'Não foi possível executar sua solicitação, verifique sua conexão e tente novamente' }),
  };

  constructor() {
    // Runs again whenever hasPlace changes. Disabling keeps a control's value, so numbers typed
    // before the toggle went off are back when it goes on.
    effect(() => {
      const { maxDistance, latitude, longitude } = this.form.controls;
      for (const control of [maxDistance, latitude, longitude]) {
        if (this.hasPlace()) {
          control.enable();
        } else {
          control.disable();
        }
      }
    });
    // Neither list is waited for, so the form appears while both are still loading.
    void this.actuators.load();
    void this.cameras.load();
  }

  ngOnInit(): void {
    const key = this.virtualKey();
    if (key) {
      // The camera control holds an id, so the key's camera is reduced to one, and the toggle
      // needs a plain true or false. Fields of the key that have no control are ignored by
      // patchValue.
      this.form.patchValue({ ...key, camera: idOf(key.camera), geoLocation: !!key.geoLocation });
      // Has to follow the patch: only now does body() give the key as it came in and not the blank
      // form. A new key doesn't start the draft.
      this.draft.start();
    }
  }

  protected complain(): void {
    void this.dialogs.toast('Preencha todos os campos', 2500);
  }

  protected async getGeolocation(): Promise<void> {
    // Noted before the search, to be compared afterwards. Raw values include disabled controls.
    const { latitude, longitude } = this.form.getRawValue();
    const position = await this.phonePosition.find(() => this.isLocating.set(true));
    // Turned off whether or not a position was found.
    this.isLocating.set(false);
    const present = this.form.getRawValue();
    // What was typed meanwhile is what the person means.
    if (position && present.latitude === latitude && present.longitude === longitude) {
      // Reached only if both coordinates are as they were before the search. If they were blank
      // and the person typed the latitude -25 meanwhile, -25 differs from the blank and the found
      // position is dropped. Without a position the form stays untouched too.
      this.form.patchValue(position);
    }
  }

  private body() {
    // The raw value keeps the disabled place fields, which the plain value would leave out. An
    // unchosen camera is an empty text in the form and goes out as null.
    const { camera, ...fields } = this.form.getRawValue();
    return { ...fields, camera: camera || null };
  }

  private save(): Observable<unknown> {
    const key = this.virtualKey();
    // The incoming key alone decides, as it does for the success message, so the two can't
    // disagree.
    return key
      ? this.virtualKeyService.update(this.condo._id, key._id, this.draft)
      : this.virtualKeyService.create(this.condo._id, this.draft);
  }
}
