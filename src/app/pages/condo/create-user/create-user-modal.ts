/*
 * Collects a person's data, registers them in the condo and, unless it is an invitation, puts them
 * into the chosen unit. Whether the signed-in person manages the condo decides the preset role,
 * the units on offer and whether this counts as an invitation. Saving reads the form, asks before
 * a unit changes its owner, then makes the person and enters them into the unit in one chain. The
 * modal closes with the sent data and the new id, and a last question about the former owner may
 * follow.
 */
import { Component, computed, effect, ElementRef, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { Draft } from '@app/core/draft';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { map, Observable, switchMap } from 'rxjs';
import { FaceField } from '@app/components/face-field/face-field';
import { DateField } from '@app/components/form/date-field';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { SelectField } from '@app/components/form/select-field';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { AppError } from '@app/models/app-error';
import { idOf, Json } from '@app/models/entity';
import { File } from '@app/models/file';
import { MaritalStatus, MaritalStatusLabel } from '@app/models/marital-status';
import { RESIDENCE_ROLES } from '@app/models/residence-role';
import { isManager } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Actions, withTimeout } from '@app/core/actions';
import { CondoService } from '@app/services/condo.service';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { formatAnyTypedPhone, formatCnpj, formatCpf } from '@app/util/formatters';
import { capitalizeText } from '@app/util/texts';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { LastUnit } from '@app/pages/condo/residences/last-unit';
import { takeover } from '@app/pages/condo/residences/owner-change';
import { UnitEntry } from '@app/pages/condo/residences/unit-entry';
import { createPersonForm, PersonBody, personBody } from './person-form';

/**
 * Registers a new person in the signed-in person's condo, and closes with the data sent, the person's id and that of their
 * unit. The administration adds people, and may give them a unit at once; others invite them where the condo wants it so.
 */
@Component({
  selector: 'create-user-modal',
  imports: [
    CustomLabelsPipe,
    DateField,
    FaceField,
    Field,
    FormFrame,
    Group,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonRadio,
    IonRadioGroup,
    ReactiveFormsModule,
    SelectField,
  ],
  templateUrl: './create-user-modal.html',
})
export class CreateUserModal implements OnInit {
  /**
   * A wish of the caller that counts just for people who don't manage the condo; see `inviting`.
   */
  readonly invite = input(false);
  /** The name that was looked for in vain. */
  readonly name = input<string>();

  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly dialogs = inject(Dialogs);
  /**
   * Read as an `ElementRef` because the effect below needs the DOM element and not the component
   * on it. It is undefined while the choices aren't drawn.
   */
  private readonly roles = viewChild<unknown, ElementRef<HTMLElement>>('roles', { read: ElementRef });
  private readonly lastUnit = inject(LastUnit);
  /**
   * Made once for each modal and not for each attempt, so that it can carry what an earlier
   * attempt has reached into the next one.
   */
  private readonly entry = new UnitEntry();
  private readonly navigation = inject(Navigation);
  readonly page = injectPage<PersonBody & { _id: string; unit?: string }>();

  private readonly user = inject(SessionService).user;
  private readonly condo = injectCondo();
  private readonly resident = this.condo.words.resident.singular;
  private readonly isAdmin = isManager(this.user);
  /**
   * A manager adds in any case. For others it is an invitation if the caller wants one or if the
   * condo's `newUsers` is NEED_REQUEST; with `invite` false and another value there, they add as
   * well.
   */
  protected readonly inviting = computed(() => !this.isAdmin && (this.invite() || this.condo.params['newUsers'] === 'NEED_REQUEST'));
  protected readonly picture = signal<File | null>(null);
  /**
   * Null means that no unit has been chosen, and then the person is registered in the condo alone.
   */
  protected readonly residence = signal<PickedResidence | null>(null);
  protected readonly userForm = createPersonForm();
  /**
   * Built from the form and the picture at the time of reading, so the signal is read inside the
   * function.
   */
  private readonly draft = new Draft(() => personBody(this.userForm, this.picture()));

  protected readonly MARITAL_STATUS = Object.values(MaritalStatus).map((value) => ({ value, label: MaritalStatusLabel[value] }));
  protected readonly residenceRoles = [
    { value: RESIDENCE_ROLES.OWNER_AND_RESIDENT, label: `Proprietário e ${this.resident}` },
    { value: RESIDENCE_ROLES.OWNER_ONLY, label: 'Proprietário apenas' },
    { value: RESIDENCE_ROLES.RESIDENT_ONLY, label: `${capitalizeText(this.resident)} apenas` },
  ];
  protected readonly today = dayjs().format(DAY);
  protected readonly formatCpf = formatCpf<string>;
  protected readonly formatCnpj = formatCnpj<string>;
  protected readonly formatPhone = formatAnyTypedPhone;

  constructor() {
    // What the person becomes in a chosen unit is preset: it mustn't hide below the edge. The choices grow as they are drawn.
    effect((onCleanup) => {
      // Reading the signal makes the effect run again when the choices appear or go.
      const roles = this.roles()?.nativeElement;
      if (roles) {
        // An observer also reports once right after it starts, so this covers the first drawing as
        // well as each later growth.
        const observer = new ResizeObserver(() => roles.scrollIntoView({ block: 'end' }));
        observer.observe(roles);
        // Runs before the next pass of the effect and when the modal is destroyed; without it the
        // observer would go on scrolling for choices that are gone.
        onCleanup(() => observer.disconnect());
      }
    });
  }

  ngOnInit(): void {
    // Done here because inputs have no values yet in the constructor. Without a name the field is
    // set to an empty text.
    this.userForm.patchValue({ name: this.name() ?? '' });
    if (!this.isAdmin) {
      // Owners mostly register whom they live with, or their tenants: they'd give their home away.
      this.userForm.controls.residenceRole.setValue(RESIDENCE_ROLES.RESIDENT_ONLY);
    }
  }

  protected async selectResidence(): Promise<void> {
    const present = this.residence();
    // The picker answers with a list, of which the first unit counts. Dismissed without an answer,
    // it gives nothing to take, `chosen` is undefined and the earlier choice stays. The present
    // unit is hidden, since choosing it again would change nothing.
    const [chosen] =
      (await this.navigation.openModal('ResidencePickerModal', {
        residencesToHide: present ? [present._id] : [],
        // Nobody but the management lets people into the homes of others.
        residencesToOffer: this.isAdmin ? undefined : this.user?.residencesVoter.map(idOf),
      })) ?? [];
    if (chosen) {
      this.residence.set(chosen);
    }
  }

  protected async save(): Promise<void> {
    // Read before anything is asked or sent, so the question, the message and the closing value
    // speak of the same person.
    const person = this.draft.read();
    // An invitation carries no unit, even if one was chosen in the modal.
    const unit = this.inviting() ? null : this.residence();
    // Both roles with ownership count: the test is for anything other than RESIDENT_ONLY.
    const becomesOwner = this.userForm.value.residenceRole !== RESIDENCE_ROLES.RESIDENT_ONLY;
    const outcome = await this.actions.run({
      confirm: unit && becomesOwner ? takeover(unit, person, this.condo.words) : undefined,
      loading: this.inviting() ? 'Convidando' : 'Adicionando',
      // The general time limit is switched off by the 0 below, because `register` sets its own
      // around the creation of the person.
      request: () => this.register(),
      timeout: 0,
      failure: (error) => ({ title: 'Ops...', message: this.describe(error) }),
    });
    if (outcome.done) {
      // Compared strictly with false: an answer that doesn't mention `activated` brings no message
      // about an invitation.
      if (outcome.value['activated'] === false) {
        void this.dialogs.success(`Convite enviado para ${person.email}`, 4000);
      }
      // Whoever has an account goes by the name that stands there: by another one, nobody finds them.
      const { _id, firstName = person.firstName, lastName = person.lastName } = outcome.value;
      // The names come from the answer if it has them and from the form if not. `unit` stays
      // undefined when none was given.
      await this.page.close({ ...person, _id, firstName, lastName, unit: unit?._id });
      // Asked after the modal has closed, and about the voter whom the unit had when it was
      // picked. Where the new person just lives there nobody loses the unit, so null is passed.
      await this.lastUnit.ask(becomesOwner ? unit?.voter : null);
    }
  }

  /** The same form sent again, because the unit couldn't be given, goes on with the person that it has made. */
  private register(): Observable<Json> {
    // Must follow the same rule as `save`, or the question there would be about another unit than
    // the one given here.
    const unit = this.inviting() ? null : this.residence();
    const { residenceRole } = this.userForm.getRawValue();
    // The unit's turn comes after the person exists, because it needs their id. The final `map`
    // brings back the first answer, from which `save` reads the id, the names and `activated`.
    return withTimeout(this.condoService.addUserToCondo(this.condo._id, this.draft)).pipe(
      switchMap((created) => this.entry.enter({ _id: created._id }, unit, residenceRole).pipe(map(() => created))),
    );
  }

  private describe({ originalErrorMessage, message }: AppError): string {
    const condo = this.condo.words.condo.singular;
    // Looked for in the raw message, so that a known cause gets a short, exact text ahead of the
    // error's own message and the long general advice.
    if (originalErrorMessage.includes('User already is condo user')) {
      return `Este usuário já está cadastrado em seu(sua) ${condo}.`;
    }
    return (
      message ||
      `Não foi possível cadastrar este usuário. Verifique se o usuário já não existe em seu(sua) ${condo}, verifique sua conexão com a internet e tente novamente. Procure o suporte caso o problema continue.`
    );
  }
}
