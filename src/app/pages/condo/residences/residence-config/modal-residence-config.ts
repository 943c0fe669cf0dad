/*
 * Edits the access switches of one unit in a form that starts with everything on. Stored values
 * are shown at once from the unit passed in and then refreshed from the server, without
 * overwriting switches the person has touched. Saving sends only part of the switches, and the
 * modal closes with those laid over the last stored values.
 */
import { Component, inject, input, OnInit, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { FormFrame } from '@app/components/form/form-frame';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { recordOf } from '@app/models/entity';
import { Residence, ResidenceParams } from '@app/models/residence';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { ResidenceService } from '@app/services/residence.service';
import { NAME } from '@app/util/selections';

/**
 * The one key left out tells of a person and not of a setting, so it gets no switch.
 */
type Switch = Exclude<keyof ResidenceParams, 'lastPanicEventUpdatedBy'>;

/**
 * Showing and saving both loop over this list. The compiler demands a form control for each
 * `Switch`, but not an entry here: a setting missing from this list would be neither filled in nor
 * sent.
 */
const SWITCHES: { name: Switch; label: string; question: string }[] = [
  { name: 'residentCanUseQRCode', label: 'QRCode de acesso', question: 'utilizar o QRCode de acesso?' },
  { name: 'residentCanUseVirtualKey', label: 'Chave virtual', question: 'utilizar a chave virtual?' },
  {
    name: 'residentCanShareVisitorQRCode',
    label: 'Compartilhar chave de acesso',
    question: 'compartilhar a chave de acesso com os seus visitantes?',
  },
  { name: 'residentCanUsePanicEvent', label: 'Evento de pânico', question: 'Ativar eventos de pânico?' },
  { name: 'residentCanUseKeyboardApp', label: 'Aplicativo do teclado de senha', question: 'utilizar o aplicativo do teclado de senha?' },
];

/**
 * A function, because each switch needs a control of its own. `nonNullable` keeps the value a
 * boolean, also after a reset.
 */
const on = () => new FormControl(true, { nonNullable: true });

/** Decides what the people of one unit may do at the condo's doors. Closes with what was saved. */
@Component({
  selector: 'modal-residence-config',
  imports: [CustomLabelsPipe, FormFrame, Group, Header, IonButton, IonContent, IonItem, IonToggle, ReactiveFormsModule],
  templateUrl: './modal-residence-config.html',
  styleUrl: './modal-residence-config.scss',
})
export class ModalResidenceConfig implements OnInit {
  readonly residence = input.required<Residence>();

  private readonly actions = inject(Actions);
  private readonly residenceService = inject(ResidenceService);
  private readonly condo = injectCondo();
  readonly page = injectPage<ResidenceParams>();

  protected readonly switches = SWITCHES;
  protected readonly residenceParamsForm = new FormGroup<Record<Switch, FormControl<boolean>>>({
    residentCanUseQRCode: on(),
    residentCanShareVisitorQRCode: on(),
    residentCanUseVirtualKey: on(),
    residentCanUseKeyboardApp: on(),
    residentCanUsePanicEvent: on(),
  });
  protected readonly lastPanicEventUpdatedBy = signal('');
  /**
   * The last values known from the server or the given unit. It stays apart from the form so that
   * `changes` can tell an absent setting from one that is on.
   */
  private stored: ResidenceParams = {};

  ngOnInit(): void {
    const { params } = this.residence();
    // Without stored settings nothing is fetched and the switches stay on. `stored` is then still
    // empty, so saving sends all of them.
    if (params && Object.keys(params).length) {
      this.show(params);
      // Not awaited: the values just shown can be used while newer ones are on their way.
      void this.getData();
    }
  }

  private async getData(): Promise<void> {
    const populate = { path: 'lastPanicEventUpdatedBy', select: NAME };
    const outcome = await this.actions.run({
      request: () =>
        this.residenceService.getResidenceByIdWithParams(this.condo._id, this.residence()._id, {
          $select: 'params',
          $populate: [{ path: 'params', select: 'lastPanicEventUpdatedBy', populate }],
        }),
      failure: 'Não foi possível carregar os dados',
    });
    // After a failure the values shown before stay in place.
    if (outcome.done && outcome.value.params) {
      this.show(outcome.value.params);
    }
  }

  /** What the person has switched meanwhile stays. */
  private show(params: ResidenceParams): void {
    // Replaced as a whole and not merged, so a setting absent from the newer answer counts as
    // never stored.
    this.stored = params;
    for (const { name } of SWITCHES) {
      const control = this.residenceParamsForm.controls[name];
      // `setValue` from code leaves a control pristine, so the second call can still correct what
      // the first one filled in. Only a switch turned by the person is passed over.
      if (control.pristine) {
        // An absent setting keeps what the control has, which is on unless an earlier call set it
        // otherwise. `??` lets a stored `false` through.
        control.setValue(params[name] ?? control.value);
      }
    }
    const person = recordOf(params.lastPanicEventUpdatedBy);
    if (person) {
      this.lastPanicEventUpdatedBy.set(`${person['firstName']} ${person['lastName']}`);
    }
  }

  /** What was turned here, and what counts as off elsewhere because it was never stored. Others may have turned the rest meanwhile. */
  private changes(): Partial<ResidenceParams> {
    // With the QR code stored as `false` and untouched, and the panic event never stored, the
    // first is left out and the second is sent as `true`. A switch turned and then turned back is
    // still dirty and is sent.
    const { controls } = this.residenceParamsForm;
    const isSent = (name: Switch) => controls[name].dirty || this.stored[name] === undefined;
    return Object.fromEntries(SWITCHES.flatMap(({ name }) => (isSent(name) ? [[name, controls[name].value]] : [])));
  }

  protected async save(): Promise<void> {
    // Taken before the request, so that what is sent and what the modal closes with are the same,
    // even if a switch is turned meanwhile.
    const changes = this.changes();
    const { done } = await this.actions.run({
      loading: 'Atualizando...',
      request: () => this.residenceService.updateResidence(this.condo._id, this.residence()._id, { params: changes }),
      success: 'Configurações salvas com sucesso',
      successDuration: 2500,
      failure: { message: `Não foi possível atualizar as configurações da(o) ${this.condo.words.residence.singular}, tente novamente!` },
    });
    // After a failure the modal stays open with the switches as they are, ready for another try.
    if (done) {
      // The order matters: what was just saved must win over the older stored values.
      await this.page.close({ ...this.stored, ...changes });
    }
  }
}
