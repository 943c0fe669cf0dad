/*
 * Collects the data of a condo in a reactive form, sends it, and then reads the signed-in person
 * again so that the session knows the new condo. A submit goes from `onSubmit` through
 * `Actions.run` into `save`, which builds the body, writes the condo and reads the person. The id
 * kept in `createdCondo` ties the attempts together: it decides between creating and updating,
 * picks the failure text and finds the condo in the person's list. Someone who is still signing up
 * ends on a new root page; for others the page closes with the condo as its answer.
 */
import { Component, ElementRef, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { from } from 'rxjs';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { Sending } from '@app/components/file-picker/sending';
import { CepField } from '@app/components/form/cep-field';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { SelectField } from '@app/components/form/select-field';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { Draft } from '@app/core/draft';
import { CepAddress } from '@app/models/cep-address';
import { Condo } from '@app/models/condo';
import { File } from '@app/models/file';
import { User } from '@app/models/user';
import { Actions, answerOf } from '@app/core/actions';
import { CondoService } from '@app/services/condo.service';
import { Entrance } from '@app/services/entrance';
import { injectPage, Navigation } from '@app/core/navigation';
import { Once } from '@app/core/once';
import { SessionService } from '@app/core/session.service';
import { UserService } from '@app/services/user.service';
import { UtilService } from '@app/services/util.service';
import { requiredText } from '@app/util/form-validators';
import { digitsOf, formatTypedCnpj } from '@app/util/formatters';

/** Founds a condo that the system doesn't hold yet. */
@Component({
  selector: 'add-new-condo-page',
  imports: [CepField, Field, FilePickerComponent, FormFrame, Header, IonButton, IonContent, Sending, SelectField],
  templateUrl: './add-new-condo-page.html',
  styleUrl: './add-new-condo-page.scss',
})
export class AddNewCondoPage implements OnInit {
  /** The name that the condo was looked for by. */
  readonly condoName = input.required<string>();
  /** The person, while signing up. */
  readonly user = input<User>();
  /** Held by the opener: whoever goes back after a failure and comes again means the same condo. */
  readonly once = input(new Once());

  private readonly actions = inject(Actions);
  private readonly condos = inject(CondoService);
  private readonly entrance = inject(Entrance);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  private readonly util = inject(UtilService);
  readonly page = injectPage<Condo>();
  /**
   * Read as `ElementRef`, because `fillAddress` searches the host element for its `ion-input` and
   * has no use for the component instance.
   */
  private readonly numberField = viewChild.required<unknown, ElementRef<HTMLElement>>('number', { read: ElementRef });

  /**
   * The lengths count the characters of the masked text, not the digits: a CNPJ such as
   * 12.345.678/0001-95 has 18. It may stay empty, since `minLength` passes an empty value and no
   * `required` stands beside it.
   */
  protected readonly newCondoForm = new FormGroup({
    nome: textControl(requiredText, Validators.minLength(3)),
    phone: textControl(Validators.required, Validators.minLength(14), Validators.maxLength(15)),
    cnpj: textControl(Validators.minLength(18), Validators.maxLength(18)),
    zipCode: textControl(Validators.required, Validators.minLength(9), Validators.maxLength(9)),
    endereco: textControl(requiredText),
    numero: textControl(requiredText),
    cidade: textControl(requiredText),
    estado: textControl(Validators.required),
    tipo: textControl(Validators.required),
  });
  protected readonly fields = this.newCondoForm.controls;
  protected readonly addressFields = [this.fields.endereco, this.fields.cidade, this.fields.estado];
  protected readonly states = this.util.getUfList().map((code) => ({ value: code, label: code }));
  protected readonly types = Object.values(Condo.condoTypes).map(({ type, label }) => ({ value: type, label }));
  protected readonly maskCnpj = formatTypedCnpj;
  protected readonly condoPicture = signal<File | undefined>(undefined);

  /**
   * Falsy until the create call has answered. It outlives a failed submit, so the next one updates
   * that condo instead of founding a second.
   */
  private createdCondo = '';
  private isSaving = false;

  ngOnInit(): void {
    // A required input can't be read while the fields are initialised, so the name reaches the
    // form here.
    this.fields.nome.setValue(this.util.capitalize(this.condoName()).trim());
  }

  protected setUserPicture(file?: File): void {
    // Without a file, the picture chosen before stays.
    if (file) {
      this.condoPicture.set(file);
    }
  }

  /**
   * Overwrites what was typed in street, city and state with the address found. The house number
   * isn't part of it, so the focus moves there next.
   */
  protected fillAddress(address: CepAddress): void {
    const { endereco, cidade, estado } = this.fields;
    endereco.setValue(address.streetAndNeighbourhood);
    cidade.setValue(address.localidade);
    estado.setValue(address.uf);
    this.addressFields.forEach((field) => field.markAsTouched());
    // Whoever has gone on to another field meanwhile stays there.
    if (document.activeElement?.closest('app-cep-field')) {
      void this.numberField().nativeElement.querySelector<HTMLIonInputElement>('ion-input')?.setFocus();
    }
  }

  async onSubmit(): Promise<void> {
    // The flag is set before the first `await`, so a second tap during a running submit returns
    // here and sends nothing.
    if (this.isSaving) {
      return;
    }
    this.isSaving = true;
    const user = this.user();
    // Set just for a person who was handed in and isn't fully registered. This one value later
    // steers the credentials, the session and the page that follows.
    const signingUp = user && !user.isFullyRegistered() ? user : undefined;
    // Read before the request, so that a change in the form while it runs doesn't alter which page
    // follows.
    const { tipo } = this.newCondoForm.getRawValue();
    const outcome = await this.actions.run({
      loading: 'Carregando...',
      timeout: 0,
      // `save` starts when the request is asked for, not when the options are built. Its promise
      // can't be cancelled by unsubscribing from the observable around it.
      request: () => from(this.save(signingUp)),
      failure: ({ messageTitle, message }) => ({
        title: messageTitle || 'Falha de comunicação',
        message: message || this.failureText,
      }),
    });
    this.isSaving = false;
    if (outcome.done && signingUp) {
      await this.navigation.setRoot(tipo === Condo.TYPES.APARTMENT ? 'ResidenceWizardStepZeroPage' : 'DashboardPage');
    } else if (outcome.done) {
      // The condo is taken from the person just read, not from the answer to the creation. If that
      // list lacks the id, the page closes with `undefined`.
      await this.page.close(outcome.value.getAllCondos().find(({ _id }) => _id === this.createdCondo));
    }
  }

  /**
   * Used when the failure brings no message of its own. An id in `createdCondo` means that the
   * founding itself went through and something after it failed.
   */
  private get failureText(): string {
    return this.createdCondo
      ? 'O condomínio foi criado, porém não foi possível atualizar seus dados. Tente novamente.'
      : 'Não foi possível criar o condomínio. Verifique se não existe um condomínio com este nome ou tente novamente';
  }

  /**
   * The order matters: credentials, write, read, then the session. A step that throws skips those
   * after it, so the session changes only once both the condo and the person have been answered
   * for.
   */
  private async save(signingUp?: User): Promise<User> {
    // Someone signing up may have no authorization yet, so it is stored before the first request
    // of this method.
    if (signingUp && !this.session.authorizationHeader) {
      this.session.saveAuthorizationOnLocalData(signingUp.email, signingUp.password ?? '');
    }
    const body = this.createBody();
    // On a repeated attempt, `cnpj: null` stands first and gives way to a number in the body. A
    // CNPJ that was sent the first time and emptied since is thus sent as null instead of being
    // left out.
    if (this.createdCondo) {
      // Only the person couldn't be read: founded again, the condo would find its own name taken.
      await answerOf(this.condos.updateCondo(this.createdCondo, { cnpj: null, ...body }));
    } else {
      this.createdCondo = (await answerOf(this.condos.createCondo(new Draft(() => body, this.once()))))._id;
    }
    const user = await answerOf(this.users.getMe());
    // Reached after the person was read, not right after the creation. Until then, further
    // attempts share the same `Once`.
    this.once().arrived();
    if (signingUp) {
      // Makes the new condo the default one; if the list doesn't hold it, the former default
      // stays.
      user.changeDefaultCondo(user.getAllCondos().find(({ _id }) => _id === this.createdCondo) ?? user.defaultCondo);
      this.entrance.finishSignUp(user);
    } else {
      this.session.renew(user);
    }
    return user;
  }

  /**
   * Turns the masked texts into what is sent: "(11) 98765-4321" becomes the one phone
   * "11987654321", and "12.345.678/0001-95" the number 12345678000195. An empty CNPJ or a missing
   * picture leaves out its key altogether; a key holding `undefined` would override the null that
   * `save` puts first.
   */
  private createBody() {
    const { nome, phone, cnpj, zipCode, endereco, numero, cidade, estado, tipo } = this.newCondoForm.getRawValue();
    const picture = this.condoPicture();
    return {
      name: nome,
      address: endereco,
      number: numero,
      city: cidade,
      zipCode,
      phones: [digitsOf(phone)],
      state: estado,
      type: tipo,
      ...(cnpj && { cnpj: Number(digitsOf(cnpj)) }),
      ...(picture && { pictures: [picture] }),
    };
  }
}
