/*
 * Takes a person's name, CPF, birth date, phone and picture, saves them and lets the person move
 * on. The user record is the shared state: ngOnInit fills the form from it, and writeInto carries
 * the form back, both on leaving the page and on submitting. Only after the service has accepted
 * the data does the entrance receive that same record.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { AbstractControl, FormControl, FormGroup, ValidationErrors, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from '@app/util/dayjs';
import { FaceField } from '@app/components/face-field/face-field';
import { DateField } from '@app/components/form/date-field';
import { Errors } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { File } from '@app/models/file';
import { IdDocument } from '@app/models/id-document';
import { User } from '@app/models/user';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Entrance } from '@app/services/entrance';
import { NotificationService } from '@app/services/notification.service';
import { UserService } from '@app/services/user.service';
import { calendarDay } from '@app/util/dates';
import { FormValidators } from '@app/util/form-validators';
import { digitsOf, formatPhoneToShow, formatTypedCpf } from '@app/util/formatters';

const MINIMUM_AGE = 18;

/** The personal data that every account needs before its owner can join a condo. */
@Component({
  selector: 'signup-step-one-page',
  imports: [DateField, Errors, FaceField, Field, FormFrame, Header, IonButton, IonContent],
  templateUrl: './signup-step-one-page.html',
  styleUrl: './signup-step-one-page.scss',
})
export class SignUpStepOnePage implements OnInit {
  /** Edited in place: the next step goes on with the same record. */
  readonly user = input.required<User>();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly notifications = inject(NotificationService);
  private readonly users = inject(UserService);

  /**
   * Reckoned once, when the page is built, whereas minimumAge takes the current time at each
   * check.
   */
  protected readonly maxDate = dayjs().subtract(MINIMUM_AGE, 'years').toISOString();
  protected readonly maskCpf = formatTypedCpf;

  protected readonly name = textControl(Validators.required, FormValidators.nameValidator);
  protected readonly cpf = textControl(Validators.required, FormValidators.cpfValidator);
  protected readonly birthDate = textControl(Validators.required, minimumAge);
  /**
   * The 14 counts the characters of the phone as shown, punctuation included, not its digits.
   */
  protected readonly phone = textControl(Validators.required, Validators.minLength(14));
  protected readonly image = new FormControl<File | null>(null, Validators.required);
  protected readonly signUpForm = new FormGroup({
    name: this.name,
    cpf: this.cpf,
    birthDate: this.birthDate,
    phone: this.phone,
    image: this.image,
  });

  ngOnInit(): void {
    const user = this.user();
    // setValue demands a value for every control, so a missing CPF or phone goes in as an empty
    // text.
    this.signUpForm.setValue({
      name: user.fullName.trim(),
      cpf: this.maskCpf(user.cpf?.number ?? ''),
      birthDate: calendarDay(user.birthDate),
      phone: formatPhoneToShow(user.phone ?? ''),
      image: user.picture,
    });
  }

  /** Whoever goes back to correct their e-mail finds all this again. */
  ionViewWillLeave(): void {
    // Writes whatever the form holds, valid or not, and sends nothing.
    this.writeInto(this.user());
  }

  protected async askForPicture(): Promise<void> {
    if (this.image.invalid) {
      await this.dialogs.alert({
        title: 'Imagem obrigatória',
        message:
          'Adicione uma imagem de preferência de rosto e recente para facilitar sua identificação pela administração de seu condomínio',
      });
    }
  }

  /**
   * Doesn't look at the validity itself; it counts on being called for a valid form only.
   */
  async proceedToNextStep(): Promise<void> {
    const user = this.user();
    // Comes before the request, which is built from the record and not from the form. If saving
    // fails, the record keeps the edits and a second try sends them again.
    this.writeInto(user);
    const { firstName, lastName, birthDate, phones, signupStep } = user;
    const ids = user.ids.map((document) => document.createBackObject());
    const { done } = await this.actions.run({
      loading: 'Registrando...',
      // The picture travels as its id alone, while the record keeps the whole file.
      request: () =>
        this.users.updateUser(user._id, { firstName, lastName, ids, birthDate, phones, signupStep, picture: user.picture?._id }),
      failure: (error) => error.message || 'Não foi possível salvar seus dados, tente novamente.',
    });
    // After a failure the person stays on this page with the form as it was.
    if (done) {
      await this.entrance.enter(user, this.notifications.getMyNotifications());
    }
  }

  private writeInto(user: User): void {
    const { name, cpf, birthDate, phone, image } = this.signUpForm.getRawValue();
    // Dropping the empty parts makes up for doubled or outer spaces. "Ana  de Souza" gives "Ana"
    // and "de Souza"; a single "Ana" leaves the last name empty.
    const [firstName, ...lastNames] = name.split(' ').filter(Boolean);
    user.firstName = firstName;
    user.lastName = lastNames.join(' ');
    user.birthDate = birthDate;
    user.phones = [digitsOf(phone)];
    user.signupStep = 2;
    user.picture = image;
    // Replaces the whole list, so any other document the record had is dropped, just as the phones
    // shrink to the one typed here.
    user.ids = [new IdDocument({ type: 'CPF', number: digitsOf(cpf) })];
  }
}

function minimumAge({ value }: AbstractControl<string>): ValidationErrors | null {
  // The difference counts full years only. Someone born on 15 June 2000 has 17 on 14 June 2018 and
  // gets the error; a day later it is 18 and the control passes.
  return dayjs().diff(value, 'years') >= MINIMUM_AGE ? null : { minimumAge: true };
}
