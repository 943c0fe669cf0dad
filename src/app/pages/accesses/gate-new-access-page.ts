/*
 * Takes down a visitor's entry or exit, or creates a QR code or plate access for them. The choices
 * live in one form, and `chosen` mirrors them as a signal for the other members. A liberation held
 * by the form is checked again when the visitor changes, when events report a change, and before
 * an entry or a device. Answers from the server count only while the visitor or unit they were
 * asked for is still chosen.
 */
import { Component, computed, inject, input, linkedSignal, OnInit, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { from, map, switchMap } from 'rxjs';
import { Errors } from '@app/components/form/errors';
import { FormFrame } from '@app/components/form/form-frame';
import { PickField } from '@app/components/form/pick-field';
import { choicesOf, SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { QrCode } from '@app/components/qr-code/qr-code';
import { Actions, answerOf, refreshAfterLateActions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { onEvent } from '@app/core/events';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { onceOnline } from '@app/device/connection';
import { CondoContact, Contact, ContactType } from '@app/models/contact';
import { idOf } from '@app/models/entity';
import { GateOccurrence } from '@app/models/occurrence';
import { ChoiceRow } from '@app/pages/condo/choice-row';
import { PersonRow } from '@app/pages/condo/person-row';
import { ContactRow } from '@app/pages/contacts/contact-row';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { AccessService, VisitorDeviceRequest } from '@app/services/access.service';
import { CondoContactService } from '@app/services/condo-contact.service';
import { OccurrenceService } from '@app/services/occurrence.service';
import { ResidenceService } from '@app/services/residence.service';
import { NAME } from '@app/util/selections';
import { AccessForm } from './access-form';

const { RESIDENT, VISITOR, DELIVERYMAN, PROVIDER, SUPPLIER, OTHER } = Contact.TYPES_LABEL;
const NO_TYPE = 'Selecione o tipo do acesso';

/** Writes down that somebody comes in or goes out, or gives them a key for the gate. Closes with true once the list of accesses is out of date. */
@Component({
  selector: 'gate-new-access-page',
  imports: [
    ChoiceRow,
    ContactRow,
    CustomLabelsPipe,
    Errors,
    FormFrame,
    Group,
    Header,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    PersonRow,
    PickField,
    QrCode,
    SelectField,
    TextArea,
  ],
  templateUrl: './gate-new-access-page.html',
  styleUrl: './gate-new-access-page.scss',
})
export class GateNewAccessPage implements OnInit {
  readonly contact = input<CondoContact>();
  /** The liberation that lets the visitor in. */
  readonly occurrence = input<GateOccurrence>();
  /**
   * Closes with true after a recorded access or a generated plate, which tells the opener to load
   * again.
   */
  readonly page = injectPage<boolean>();

  private readonly accessService = inject(AccessService);
  private readonly actions = inject(Actions);
  private readonly contactService = inject(CondoContactService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly occurrences = inject(OccurrenceService);
  private readonly residences = inject(ResidenceService);
  /**
   * Entry and exit have a draft each, so trying one again doesn't touch the other. The form is
   * declared further down and is still undefined here, which is why it is read inside a function.
   */
  private readonly entry = new Draft(() => this.form.access());
  private readonly exit = new Draft(() => this.form.access());
  private readonly condo = injectCondo();
  /**
   * The page counts on a signed-in user: the form below is built for them.
   */
  private readonly user = inject(SessionService).user!;

  /**
   * Has to stand before `fields` and `chosen`, which read it while the class is being set up.
   */
  protected readonly form = new AccessForm(this.user);
  protected readonly fields = this.form.group.controls;
  /**
   * The raw value also holds disabled controls, which the value emitted by `valueChanges` leaves
   * out. The initial value is needed because nothing is emitted before the first change.
   */
  protected readonly chosen = toSignal(this.form.group.valueChanges.pipe(map(() => this.form.group.getRawValue())), {
    initialValue: this.form.group.getRawValue(),
  });
  protected readonly approvers = computed(() => this.form.approvers().map((user) => ({ value: user, label: user.fullName })));
  protected readonly contactTypes = [
    { value: '', label: NO_TYPE },
    ...choicesOf({ RESIDENT, VISITOR, DELIVERYMAN, PROVIDER, SUPPLIER, OTHER }),
  ];
  /** A visitor may be of a type that isn't offered. */
  protected readonly typeLabel = computed(() => Contact.TYPES_LABEL[this.chosen().visitType as ContactType] ?? NO_TYPE);
  /** The key that the visitor has just been given. It is forgotten with the next visitor. */
  protected readonly qrData = linkedSignal({ source: computed(() => this.chosen().visitor?._id), computation: () => '' });

  /** The name of a visitor whom the register doesn't know yet. */
  private newcomer = '';
  /** What the visitor's last visit tells of this one is on its way. */
  private lastVisit = Promise.resolve();
  private readonly content = viewChild.required(IonContent);

  constructor() {
    onEvent('GATE-RECORD-CHANGED', (id) => {
      // An event without an id may concern this liberation too, so it leads to a check. One that
      // names another record is passed over.
      if (!id || id === this.occurrence()?._id) {
        void this.checkLiberation();
      }
    });
    refreshAfterLateActions(() => void this.checkLiberation());
  }

  /**
   * The inputs are set by now, which they aren't yet in the constructor. The contact goes in
   * first, since the check at the end asks for the liberation by the visitor chosen at that
   * moment.
   */
  ngOnInit(): void {
    const occurrence = this.occurrence();
    const contact = this.contact();
    if (contact) {
      this.form.group.patchValue({ visitor: contact, visitType: contact.type });
    }
    if (occurrence) {
      this.form.takeLiberation(occurrence);
      // It may have ended while somebody asked the visitor's name.
      void this.checkLiberation();
    }
  }

  protected async selectVisitor(): Promise<void> {
    // A name that the picker reports through `missed` is kept for `editVisitor`, which hands it to
    // the form of a new contact.
    const contact = await this.navigation.ask('CondoContactsPickerPage', { missed: (name) => (this.newcomer = name) });
    if (contact) {
      this.takeVisitor(contact);
      // A contact without a type leaves the type chosen before.
      if (contact.type) {
        this.fields.visitType.setValue(contact.type);
      }
      // Kept in a field so that an exit registered right away can wait for the same answer.
      this.lastVisit = this.bringLastVisit(contact);
      await this.lastVisit;
    }
  }

  private takeVisitor(contact: CondoContact): void {
    // Compared by id, so saving changes to the same contact leaves the drafts alone.
    if (contact._id !== this.chosen().visitor?._id) {
      // The former visitor may have been written down without an answer. That isn't to be corrected into this one.
      this.entry.once.arrived();
      this.exit.once.arrived();
    }
    // Read before `setVisitor`, which may end the liberation. If the form is still liberated
    // afterwards, the server is asked about the new visitor. If it has just lost the liberation,
    // the other people of the unit are brought in. Without one before, neither is needed.
    const wasLiberated = this.form.isLiberated;
    this.form.setVisitor(contact);
    if (this.form.isLiberated) {
      void this.checkLiberation();
    } else if (wasLiberated) {
      void this.bringApprovers();
    }
  }

  /** A liberation brings its author alone. Once it is dropped, others of the unit may answer as well. */
  private async bringApprovers(): Promise<void> {
    // Remembered for the comparison after the request. Without a unit there is nobody to offer.
    const { residence } = this.chosen();
    if (!residence) {
      return;
    }
    const query = { $select: 'identification users voter', $populate: [{ path: 'users voter', select: NAME }] };
    // A failed request becomes undefined, and the approvers stay as they are.
    const unit = await answerOf(this.residences.getResidenceById(this.condo._id, residence._id, query)).catch(() => undefined);
    // Another unit may have been picked during the wait. Its people must not be mixed up with
    // those of the unit asked for, so a late answer is dropped.
    if (unit && this.chosen().residence === residence) {
      this.form.offerPeopleOf(unit);
    }
  }

  private async bringLastVisit({ _id }: CondoContact): Promise<void> {
    // Runs without a visit first, then again with the answer. A failed request passes undefined,
    // the same as this first call.
    this.form.takeVisit();
    // Without an answer, the gate chooses as for anybody else.
    const last = await answerOf(this.accessService.getLastEntry(this.condo._id, _id)).catch(() => undefined);
    // If A is picked and then B before A's answer is there, A's id no longer matches and B keeps
    // their own data.
    if (_id === this.chosen().visitor?._id) {
      this.form.takeVisit(last);
    }
  }

  /** Opens the form of a contact. Without one, it registers somebody who comes for the first time. */
  protected async editVisitor(contact?: CondoContact): Promise<void> {
    // A known contact has a name already, so the kept one goes along just for somebody new.
    const saved = await this.navigation.ask('NewCondoContactPage', { contact, name: contact ? undefined : this.newcomer });
    if (saved) {
      this.takeVisitor(saved);
      // Changing a known contact keeps the type of this visit, since it may differ from the
      // contact's own. A new contact brings its type along.
      if (!contact) {
        this.fields.visitType.setValue(saved.type);
      }
    }
  }

  protected async selectResidence(): Promise<void> {
    // The picker yields an array, of which the first unit is taken. Closed without a choice it
    // yields nothing, and the unit in the form stays.
    const [residence] = (await this.navigation.ask('ResidencePickerModal', { closesOnTap: true })) ?? [];
    if (residence) {
      this.form.setResidence(residence);
    }
  }

  /** The resident may have thought better of it while the visitor stands at the gate: somebody has to be asked again. */
  private async checkLiberation(): Promise<void> {
    // Nothing to ask without a liberation, so events and the other methods may call this at any
    // time.
    if (!this.form.isLiberated) {
      return;
    }
    const guest = this.chosen().visitor;
    // The id, the open status and the guest must all match, so an empty answer means that this
    // liberation no longer stands for this guest. One hit is enough to know.
    const query = { _id: this.occurrence()?._id, status: 'OPENED', condoContacts: guest?._id, $limit: 1 };
    const open = await answerOf(this.occurrences.getOccurrences(this.condo._id, query)).catch(() => undefined);
    // No answer says nothing about the liberation, so it is kept, as it is when one is found. The
    // last two conditions cover the wait: the liberation may be gone by then, or the answer may
    // belong to a former visitor.
    if (!open || open.items.length || !this.form.isLiberated || guest?._id !== this.chosen().visitor?._id) {
      return;
    }
    // Dropped before anything else, because `canEnter` reads this state as soon as the check
    // returns.
    this.form.dropLiberation();
    void this.bringApprovers();
    void this.dialogs.alert({
      title: 'Liberação encerrada',
      message: `A liberação de ${guest?.fullName} não vale mais. Confirme a entrada antes de registrá-la.`,
    });
  }

  /** Whether the visitor may come in as the form says. Nobody tells when a liberation ends by itself, at midnight. */
  private async canEnter(frame: FormFrame): Promise<boolean> {
    // The form comes first, so an incomplete one costs no request.
    if (!frame.check()) {
      return false;
    }
    if (!this.form.isLiberated) {
      return true;
    }
    const loading = this.dialogs.loading('');
    // If this drops the liberation, the result below is false and nothing is recorded. The gate
    // confirms the entry in the form and then starts again.
    await this.checkLiberation();
    await loading.dismiss();
    return this.form.isLiberated;
  }

  protected async createVehicle(visitor: CondoContact): Promise<void> {
    const vehicle = await this.navigation.openModal('CreateVehiclePage', { isVisitorVehicle: true });
    if (!vehicle) {
      return;
    }
    // Started while the visitor still has the former vehicles; the function reads the ids afresh
    // whenever it is called. With vehicles a and b it gives [a, b] here, and [a, b, c] once c has
    // been added on the next line.
    const draft = new Draft(() => ({ condoVehicles: visitor.condoVehicles.map(idOf) })).start();
    visitor.condoVehicles = [...visitor.condoVehicles, vehicle];
    // It's registered already: whoever tried again would register it twice.
    await this.actions.run({
      request: () => this.contactService.updateCondoContact(this.condo._id, visitor._id, draft).pipe(onceOnline()),
      timeout: 0,
      failure: 'O veículo foi cadastrado, mas não foi possível vinculá-lo ao visitante.',
    });
  }

  protected async registerEntry(frame: FormFrame): Promise<void> {
    if (await this.canEnter(frame)) {
      await this.registerAccess(true);
    }
  }

  protected async registerLeave(frame: FormFrame): Promise<void> {
    // Turns the form to leaving before the check, so that it is judged as an exit. The function it
    // returns undoes that, and is called when the check fails or nothing was recorded, so the form
    // can serve for an entry again.
    const takeBack = this.form.takeLeave();
    if (!frame.check() || !(await this.registerAccess(false))) {
      takeBack();
    }
  }

  /** Yields whether it is recorded. */
  private async registerAccess(isEntry: boolean): Promise<boolean> {
    const { done } = await this.actions.run({
      loading: 'Criando...',
      request: () => {
        // Taken before the wait for the last visit, so a slow answer doesn't shift the time of an
        // exit. The exit waits because that visit may still fill in the form its draft reads; an
        // entry goes out at once.
        const now = new Date();
        return isEntry
          ? this.accessService.createAccess(this.condo._id, this.entry, { inDate: now })
          : from(this.lastVisit).pipe(switchMap(() => this.accessService.createAccess(this.condo._id, this.exit, { outDate: now })));
      },
      // The list of liberations, which leads here too, doesn't show who has come.
      success: `${isEntry ? 'Entrada' : 'Saída'} de ${this.chosen().visitor!.fullName} registrada`,
      failure: { message: 'Não foi possível registrar o acesso, tente novamente' },
    });
    if (done) {
      await this.page.close(true);
    }
    return done;
  }

  protected async generateVisitorDeviceFromGatekeeper(frame: FormFrame, type: 'QR' | 'VEHICLE_PLATE'): Promise<void> {
    if (!(await this.canEnter(frame))) {
      return;
    }
    // Read after the check, which may have taken a while and changed the form.
    const { visitor, vehicle, residence } = this.chosen();
    const settings = this.condo.generalParams?.['accessLiberation'];
    // A business condo needs a unit in any case, another one just where its settings ask for it.
    // Without either, the device is made with no unit.
    if (!residence && (this.condo.isBusinessCondo() || settings?.gateKeeperMustRegisterResidence)) {
      const message = `Necessário selecionar um(a) ${this.condo.words.residence.singular}`;
      await this.dialogs.alert({ title: 'Unidade', message });
      return;
    }
    if (settings?.gateKeeperMustRegisterVisitorDocument && !visitor!.ids.length) {
      await this.dialogs.alert({ title: 'Visitante', message: 'Necessário cadastrar documento do visitante' });
      return;
    }
    const request = this.form.deviceRequest();
    // A plate device has the vehicle's plate as its serial, so a vehicle must be chosen by then.
    // For a QR code the serial comes back with the answer.
    await (type === 'QR' ? this.generateQRCodeDevice(request) : this.generateVisitorPlateDevice({ ...request, serial: vehicle!.plate }));
  }

  /**
   * The page stays open, unlike after a plate, because the code is shown on it.
   */
  private async generateQRCodeDevice(request: VisitorDeviceRequest): Promise<void> {
    const outcome = await this.generate('QR', request, 'Gerando QRCode...');
    if (outcome.done) {
      this.qrData.set(outcome.value.serial);
      // The code has to be drawn before the page is longer. Scrolling at once would stop at the
      // old bottom.
      setTimeout(() => void this.content().scrollToBottom(200), 100);
    }
  }

  private async generateVisitorPlateDevice(request: VisitorDeviceRequest): Promise<void> {
    const { done } = await this.generate('VEHICLE_PLATE', request, 'Gerando placa...');
    if (done) {
      void this.dialogs.success('Placa de visitante gerado com sucesso!', 5000);
      await this.page.close(true);
    }
  }

  /**
   * Common to both kinds of device. It leaves success to the callers, which get the outcome, and
   * shows the failure itself with the error's message below the fixed text.
   */
  private generate(type: 'QR' | 'VEHICLE_PLATE', request: VisitorDeviceRequest, loading: string) {
    return this.actions.run({
      loading,
      request: () => this.accessService.generateVisitorDeviceFromGatekeeper(this.condo._id, type, request),
      timeout: 0,
      failure: ({ message }) => ({
        subTitle:
          'Não foi possível gerar o código de acesso, verifique se os dados do visitante estão preenchidos corretamente, se há conexão com a internet e tente novamente',
        message,
      }),
    });
  }
}
