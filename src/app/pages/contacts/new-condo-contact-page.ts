/*
 * Edits a stored contact of the condo or creates a new one. With a contact given, the full record
 * is loaded by its id and the form is built from it; otherwise the form starts at once, perhaps
 * with a name. Phones and documents can be fetched unmasked on request and are then put into the
 * same open form. Submitting reads the form, sends its draft as an update or a creation depending
 * on the id, and closes the page with the contact.
 */
import { Component, inject, input, OnInit, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FaceField } from '@app/components/face-field/face-field';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { formOf } from '@app/components/form/form-of';
import { Masked } from '@app/components/form/masked';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { VehicleList } from '@app/components/household/vehicle-list';
import { IonIcon } from '@app/components/ion-icon';
import { PageState } from '@app/components/list/page-state';
import { Actions } from '@app/core/actions';
import { RevealedFields } from '@app/core/clear-values';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { injectPage } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { CondoContact } from '@app/models/contact';
import { Json, listOf } from '@app/models/entity';
import { IdDocument } from '@app/models/id-document';
import { CondoContactService } from '@app/services/condo-contact.service';
import { isMasked } from '@app/util/masked';
import { ContactForm, DOCUMENT_TYPES, typeChoices } from './contact-form';
import { CONTACT_DETAILS } from './contact-search';

/** The gate's form for a contact of the register. It closes with the saved contact. */
@Component({
  selector: 'new-condo-contact-page',
  imports: [
    FaceField,
    Field,
    FilePickerComponent,
    FormFrame,
    Group,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    Masked,
    PageState,
    SelectField,
    TextArea,
    VehicleList,
  ],
  templateUrl: './new-condo-contact-page.html',
  styleUrl: './new-condo-contact-page.scss',
})
export class NewCondoContactPage implements OnInit {
  /** The contact to edit. Without it, the form creates one. Its id is enough, because lists may hold only a part of the record. */
  readonly contact = input<CondoContact>();
  /** The name of the new contact, if it is known. */
  readonly name = input<string>();

  private readonly actions = inject(Actions);
  private readonly condoContactService = inject(CondoContactService);
  private readonly dialogs = inject(Dialogs);
  readonly page = injectPage<CondoContact>();
  protected readonly condo = injectCondo();
  protected readonly user = inject(SessionService).user!;

  /**
   * The inputs have no value yet while fields are being set, so they are read only when the load
   * runs. The assertion on the contact holds as long as a load is started only with a contact
   * given, as ngOnInit does.
   */
  protected readonly stored = new Loaded(() =>
    this.condoContactService.getCondoContactById(this.condo._id, this.contact()!._id, { $populate: CONTACT_DETAILS }),
  );
  /**
   * While an existing contact is still loading this yields no form, which is why the methods below
   * reach it with "?.". A new contact has nothing to wait for.
   */
  protected readonly form = formOf(this.stored.value, (stored) =>
    this.contact() ? stored && new ContactForm(stored) : new ContactForm(undefined, this.name()),
  );
  protected readonly frame = viewChild(FormFrame);
  protected readonly revealed = new RevealedFields<'phones' | 'ids'>();

  protected readonly contactTypes = typeChoices(
    'VISITOR',
    'RESIDENT',
    'DELIVERYMAN',
    'PROVIDER',
    'SUPPLIER',
    'PUBLIC_AGENT',
    'DRIVER',
    'EMPLOYEE',
    'OTHER',
  );
  protected readonly ID_TYPES = DOCUMENT_TYPES;
  /**
   * A template reaches only members of its class, so the imported function needs a field here.
   */
  protected readonly isMasked = isMasked;

  /**
   * This is the first moment at which the inputs can be read; the constructor would come too
   * early.
   */
  ngOnInit(): void {
    if (this.contact()) {
      void this.stored.load();
    }
  }

  /**
   * Swaps the masked phones or documents in the form for their full values. It does nothing
   * without a loaded record or for a field already revealed, so it may be called repeatedly.
   */
  protected async enableFieldToEdit(field: 'phones' | 'ids'): Promise<void> {
    const stored = this.stored.value();
    if (!stored || this.revealed.has(field)) {
      return;
    }
    // One query serves both fields: the selection names the one wanted, and the pictures belong to
    // documents.
    const query = { $select: field, $populate: [{ path: 'ids.pictures', select: 'url publicId format type thumbnail' }] };
    const request = this.condoContactService.getCondoContactUnmaskedField<unknown[]>(this.condo._id, stored._id, field, query);
    const values = await this.revealed.reveal(field, request);
    if (values && field === 'phones') {
      // Phones arrive as plain strings, whereas documents arrive as raw objects and have to become
      // IdDocument instances first.
      this.form()?.revealPhone(values as string[]);
    } else if (values) {
      this.form()?.revealDocuments(listOf(IdDocument, values as Json[]));
    }
  }

  /**
   * The reveal is not awaited, so the new document appears without delay. The stored documents are
   * therefore revealed in a form that already has the added one.
   */
  protected addId(content: IonContent): void {
    void this.enableFieldToEdit('ids');
    this.form()?.addDocument();
    // The new fields must be rendered first, or the scroll would stop at the old end of the page.
    // It waits 150 ms and then scrolls for 200 ms.
    setTimeout(() => void content.scrollToBottom(200), 150);
  }

  protected async onSubmit(): Promise<void> {
    const form = this.form()!;
    // A partly typed number stops here, before anything is read or sent.
    if (form.hasPartlyTyped()) {
      await this.dialogs.failure('Preencha o número completo');
      return;
    }
    // The id of this contact chooses between update and creation, and also the verb in the failure
    // text.
    const contact = form.read();
    const outcome = await this.actions.run({
      loading: 'Registrando...',
      request: () =>
        contact._id
          ? this.condoContactService.updateCondoContact(this.condo._id, contact._id, form.draft)
          : this.condoContactService.createCondoContact(this.condo._id, form.draft),
      failure: { subTitle: `Não foi possível ${contact._id ? 'atualizar' : 'criar'} o visitante.`, button: 'OK' },
    });
    if (outcome.done) {
      // Only the id is taken from the answer; the rest is what was read from the form. A creation
      // gets its id this way, and an update falls back to the id it had.
      const saved = outcome.value as Json | undefined;
      await this.page.close(Object.assign(contact, { _id: saved?.['_id'] || contact._id, condo: this.condo._id }));
    }
  }
}
