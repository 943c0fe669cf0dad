/*
 * Holds a short form for a contact's name, type, first phone, first email and first document, and
 * turns it back into a contact to save. The constructor fills the controls from the contact, and
 * the validators let masked values pass as long as they match the stored ones. Reading the form
 * replaces only the first entry of each list. The document that the form opened with stays fixed
 * as the reference for validation and for reading.
 */
import { AbstractControl, FormControl, FormGroup, ValidationErrors, ValidatorFn, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { Contact, ContactType, UserContact } from '@app/models/contact';
import { File } from '@app/models/file';
import { IdDocument, IdDocumentType } from '@app/models/id-document';
import { isValidCpf, isValidEmail, requiredText } from '@app/util/form-validators';
import { digitsOf, formatPhoneToShow, formatTypedCpf } from '@app/util/formatters';
import { isMasked } from '@app/util/masked';
import { capitalizeWords } from '@app/util/texts';

/**
 * Reduces a value to letters, digits and asterisks, so that formatting does not count as a change:
 * "12.345-6" and "123456" both become "123456". Asterisks stay, so a masked value never equals a
 * full one. Undefined becomes empty.
 */
const bare = (value = '') => value.replace(/[^\p{L}\d*]/gu, '');

/**
 * The few fields that a contact needs at once. Of what the contact has more than once the form shows the first: the
 * others stay as they are, and so does a masked value that nobody typed over.
 */
export class QuickContactForm {
  readonly group: FormGroup<{
    name: FormControl<string>;
    type: FormControl<ContactType | ''>;
    phone: FormControl<string>;
    email: FormControl<string>;
    docType: FormControl<IdDocumentType | ''>;
    doc: FormControl<string>;
  }>;
  private readonly document: IdDocument;

  constructor(
    private readonly contact: Contact,
    private readonly mustHaveDocument: boolean,
  ) {
    // A contact without documents gets an empty RG to compare with; it is not added to the
    // contact.
    this.document = contact.ids[0] ?? new IdDocument({ type: 'RG' });
    // The control has a constant of its own because the document's validator already runs while
    // the group is being built, when this.group is not yet set.
    const docType = new FormControl(this.document.type, { nonNullable: true, validators: Validators.required });
    // The phone's length counts its formatting: "(00) 0000-0000" has 14 characters and "(00)
    // 00000-0000" has 15. An email that nobody has touched passes as it came.
    this.group = new FormGroup({
      name: textControl(requiredText, Validators.minLength(3), Validators.maxLength(50)),
      type: new FormControl<ContactType | ''>(contact.type, { nonNullable: true, validators: Validators.required }),
      phone: textControl(unlessKept(contact.phone, ({ value }) => (/^[^*]{14,15}$/.test(value) ? null : { phone: true }))),
      email: textControl(
        unlessKept(contact.email, ({ value, pristine }) =>
          pristine || (!isMasked(value) && isValidEmail(value)) ? null : { email: true },
        ),
      ),
      docType,
      doc: textControl((control) => this.checkDocument(control, docType.value)),
    });
    const { phone, email, doc } = this.group.controls;
    // These subscriptions must come before the values are filled in below, since that filling is
    // what marks the fields that came with the contact.
    for (const field of [phone, email, doc]) {
      // What is wrong shows as soon as something stands there, also when it came along with the contact.
      field.valueChanges.subscribe((text) => text && field.markAsTouched());
    }
    // This needs the finished group, because formatDocument reads the document type from it.
    this.group.patchValue({
      name: contact.firstName && contact.fullName,
      phone: formatPhoneToShow(contact.phone ?? ''),
      email: contact.email ?? '',
      doc: this.formatDocument(this.document.number),
    });
    docType.valueChanges.subscribe((type) => {
      // Setting the number again also runs its validator against the newly chosen type, which a
      // change of the type alone would not do. A masked number is not cut to digits, so it can
      // still match the stored one.
      doc.setValue(type === 'RG' && !isMasked(doc.value) ? digitsOf(doc.value) : this.formatDocument(doc.value));
    });
  }

  /**
   * As a field it is set before the constructor's body runs, so the body can call it although it
   * stands further down.
   */
  readonly formatDocument = (number: string): string => (this.group.value.docType === 'CPF' ? formatTypedCpf(number) : number);

  /** The contact as it is to be saved. */
  read(picture: File | null): UserContact {
    const { name, type, phone, email } = this.group.getRawValue();
    // The first word becomes the first name and the others the last name: "Ana Maria Silva" gives
    // "Ana" and "Maria Silva". The filter drops the empty pieces that double spaces leave.
    const [firstName, ...lastNames] = capitalizeWords(name).split(' ').filter(Boolean);
    // With phones A and B stored and C typed over A, the result is C and B. An unchanged first
    // entry keeps the whole list.
    const { phones, emails } = this.contact;
    return Object.assign(new UserContact(this.contact), {
      firstName,
      lastName: lastNames.join(' '),
      type,
      picture,
      phones: bare(phone) === bare(phones[0]) ? phones : [phone, ...phones.slice(1)],
      emails: email === emails[0] ? emails : [email, ...emails.slice(1)],
      ids: this.readDocuments(),
    });
  }

  /**
   * An unchanged document returns the list untouched. Otherwise the first entry is replaced, or
   * dropped if the number was cleared, and the others follow as they were.
   */
  private readDocuments(): IdDocument[] {
    const { docType: type, doc } = this.group.getRawValue();
    const { ids } = this.contact;
    if (this.isKept(type, doc)) {
      return ids;
    }
    // Pictures stay with a corrected number of the same type, but not with another type of
    // document.
    const pictures = type === this.document.type ? this.document.pictures : [];
    return [...(doc ? [new IdDocument({ type, number: digitsOf(doc), pictures })] : []), ...ids.slice(1)];
  }

  /**
   * An empty number passes only for an RG that the condo does not demand. A masked number passes
   * only as the stored one; a newly typed RG is not checked further, and any other type must be a
   * valid CPF.
   */
  private checkDocument({ value }: AbstractControl<string>, type: string): ValidationErrors | null {
    if (!value) {
      return type !== 'RG' || this.mustHaveDocument ? { required: true } : null;
    }
    const isValid = this.isKept(type, value) || (!isMasked(value) && (type === 'RG' || isValidCpf(value)));
    return isValid ? null : { document: true };
  }

  /**
   * The type counts too: the same digits under another type are a new document.
   */
  private isKept(type: string, number: string): boolean {
    return type === this.document.type && bare(number) === bare(this.document.number);
  }
}

/** A rule for what is typed: an empty field passes, and the masked value that it opened with. */
function unlessKept(stored: string | undefined, rule: ValidatorFn): ValidatorFn {
  return (control) => {
    // An unmasked value still goes through the rule, even if it is the stored one.
    const value: string = control.value;
    return !value || (isMasked(value) && bare(value) === bare(stored)) ? null : rule(control);
  };
}
