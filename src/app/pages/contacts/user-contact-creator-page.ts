/*
 * Creates or corrects a contact of the condo through a short form with a picture. The contact
 * passed in, or an empty one, feeds the form; the draft reads the form together with the current
 * picture whenever its content is wanted. Submitting sends that draft, and the page closes with a
 * contact put together from the answer and from what was typed.
 */
import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FaceField } from '@app/components/face-field/face-field';
import { watchControl } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { formOf } from '@app/components/form/form-of';
import { SelectField } from '@app/components/form/select-field';
import { Header } from '@app/components/header/header';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { CondoContact, Contact, UserContact } from '@app/models/contact';
import { Json } from '@app/models/entity';
import { File } from '@app/models/file';
import { CondoContactService } from '@app/services/condo-contact.service';
import { DOCUMENT_TYPES, typeChoices } from './contact-form';
import { QuickContactForm } from './quick-contact-form';

/** Registers a contact of the condo with what is known at the moment, or corrects one. It closes with the saved contact. */
@Component({
  selector: 'user-contact-creator-page',
  imports: [FaceField, Field, FormFrame, Header, IonButton, IonContent, SelectField],
  templateUrl: './user-contact-creator-page.html',
  styleUrl: './user-contact-creator-page.scss',
})
export class UserContactCreatorPage implements OnInit {
  /** Without an id, a new contact that begins with these values. */
  readonly userContact = input<Contact>();

  private readonly actions = inject(Actions);
  private readonly condoContactService = inject(CondoContactService);
  readonly page = injectPage<CondoContact>();
  private readonly condo = injectCondo();

  /**
   * Being computed, it hands out the same empty contact on each read, so the form and the submit
   * refer to one object.
   */
  protected readonly opened = computed(() => this.userContact() ?? new UserContact());
  protected readonly fields = formOf(
    this.opened,
    (contact) => new QuickContactForm(contact, this.condo.residentMustRegisterVisitorDocument()),
  );
  /**
   * A control's value is not a signal, so a computed that read it directly would not notice a
   * change of type. Watching the control makes docType follow the choice.
   */
  private readonly docTypeControl = watchControl(computed(() => this.fields().group.controls.docType));
  protected readonly docType = computed(() => this.docTypeControl()?.control.value);
  /** The new picture, or nothing until one is chosen. */
  protected readonly newPicture = signal<File | null>(null);
  /**
   * A newly chosen picture takes precedence over the one that the contact came with.
   */
  protected readonly contactPicture = computed(() => this.newPicture() ?? this.opened().picture);

  protected readonly contactTypes = typeChoices('VISITOR', 'DELIVERYMAN', 'PROVIDER', 'DRIVER', 'OTHER');
  /**
   * The form checks whatever is not an RG as a CPF, so a further type here would need a rule there
   * first.
   */
  protected readonly docTypes = DOCUMENT_TYPES.filter(({ value }) => value === 'RG' || value === 'CPF');

  /**
   * The function is evaluated on demand, so the draft reflects the form's state at that moment.
   */
  private readonly draft = new Draft(() => this.fields().read(this.contactPicture()).createBackObject());

  /**
   * The draft reads the form, which depends on the input, and the input is set only by now.
   */
  ngOnInit(): void {
    this.draft.start();
  }

  protected async onSubmit(): Promise<void> {
    // Read once before sending: this snapshot decides between creation and update, and supplies
    // what the answer lacks when the page closes.
    const contact = this.fields().read(this.contactPicture());
    const isNew = !contact._id;
    const outcome = await this.actions.run({
      loading: 'Criando...',
      request: () =>
        isNew
          ? this.condoContactService.createCondoContact(this.condo._id, this.draft)
          : this.condoContactService.updateCondoContact(this.condo._id, contact._id, this.draft),
      failure: () => ({
        title: '',
        message: `Não foi possível ${isNew ? 'criar um novo' : 'atualizar este'} contato.\nTente novamente.`,
      }),
    });
    if (outcome.done) {
      const answer = outcome.value as Json | undefined;
      // Only an update whose answer carries an id is built from that answer. A creation, or an
      // update without such an answer, is built from the typed values.
      const saved = new CondoContact(!isNew && answer?.['_id'] ? answer : contact);
      // Of files and vehicles the answer holds no more than the ids.
      const { picture, ids } = contact;
      // Vehicles are not part of this form, so they come from the opened contact. One that has
      // none yields an empty list.
      const { condoVehicles = [] } = this.opened() as Partial<CondoContact>;
      await this.page.close(Object.assign(saved, { _id: answer?.['_id'] || contact._id, picture, ids, condoVehicles }));
    }
  }
}
