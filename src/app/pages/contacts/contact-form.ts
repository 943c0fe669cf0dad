import { signal, WritableSignal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { Choice } from '@app/components/form/select-field';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { CondoContact, CondoVehicle, Contact, ContactType } from '@app/models/contact';
import { File } from '@app/models/file';
import { IdDocument, IdDocumentType } from '@app/models/id-document';
import { requiredText } from '@app/util/form-validators';
import { formatPhoneToShow } from '@app/util/formatters';
import { isAlike, isMasked, isReplaceable, wholeValue } from '@app/util/masked';

/** The length of a complete number with its area and punctuation. */
const PHONE_LENGTH = 13;

export function typeChoices(...types: ContactType[]): Choice<ContactType>[] {
  return types.map((value) => ({ value, label: Contact.TYPES_LABEL[value] }));
}

export const DOCUMENT_TYPES = Object.entries(IdDocument.TYPES_LABEL).map(([value, label]) => ({ value, label }));

/** A document as the form has it now, and as the contact brought it along. */
export class DocumentFields {
  readonly type: FormControl<IdDocumentType | ''>;
  readonly number: FormControl<string>;
  readonly pictures: WritableSignal<File[]>;

  constructor(readonly stored = new IdDocument()) {
    this.type = new FormControl(stored.type, { nonNullable: true });
    // The service knows a masked number by its document's type: another type needs the clear number.
    const isKept = (number: string) => number === stored.number && this.type.value === stored.type;
    this.number = new FormControl(stored.number, { nonNullable: true, validators: wholeValue(isKept) });
    this.type.valueChanges.subscribe(() => this.number.updateValueAndValidity());
    this.pictures = signal(stored.pictures);
  }

  /** Whatever was typed into a masked number, it goes back as it came: only the service knows its digits. */
  get document(): IdDocument {
    const number = isMasked(this.number.value) ? this.stored.number : this.number.value;
    return new IdDocument({ type: this.type.value, number, pictures: this.pictures() });
  }
}

/** The gate's form of a contact. Personal values that arrived masked go back masked, unless somebody typed others. */
export class ContactForm {
  readonly group = new FormGroup({
    name: textControl(requiredText, Validators.minLength(2)),
    type: new FormControl<ContactType | ''>('', { nonNullable: true, validators: Validators.required }),
    obs: textControl(),
  });
  /** The first phone as the contact has it. */
  private knownPhone = '';
  /** Apart from the others: an incomplete number is pointed out, and saved all the same. */
  readonly phone = textControl(
    ({ value }) => (value && value.length < PHONE_LENGTH ? { incomplete: true } : null),
    wholeValue((number) => number === this.knownPhone),
  );
  readonly documents: WritableSignal<readonly DocumentFields[]>;
  readonly vehicles: WritableSignal<CondoVehicle[]>;
  readonly picture: WritableSignal<File | null>;
  readonly draft = new Draft(() => this.read().createBackObject());

  /** @param name that of a new contact, where it is known */
  constructor(
    private readonly contact = new CondoContact(),
    name = '',
  ) {
    this.documents = signal(contact.ids.map((document) => new DocumentFields(document)));
    this.vehicles = signal(contact.condoVehicles);
    this.picture = signal(contact.picture);
    this.group.controls.name.setValue(name);
    if (contact._id) {
      this.group.setValue({ name: contact.fullName, type: contact.type, obs: contact.obs });
      this.showPhone(contact.phone);
    }
    this.draft.start();
  }

  /** Puts the clear number in place of the masked one, unless somebody typed another meanwhile. */
  revealPhone(phones: readonly string[]): void {
    if (isReplaceable(this.phone.value, this.knownPhone)) {
      this.showPhone(phones[0]);
    }
  }

  /** Of two that look alike under their masks, the one at the same place is meant; somebody else may have moved the others. */
  revealDocuments(documents: readonly IdDocument[]): void {
    for (const { stored, number } of this.documents()) {
      const clear = [documents[this.contact.ids.indexOf(stored)], ...documents].find(
        (one) => one?.type === stored.type && isAlike(one.number, stored.number),
      );
      if (clear && isMasked(number.value)) {
        number.setValue(clear.number);
      }
    }
  }

  addDocument(): void {
    this.documents.update((documents) => [...documents, new DocumentFields()]);
  }

  removeDocument(document: DocumentFields): void {
    this.documents.update((documents) => documents.filter((other) => other !== document));
  }

  addVehicle(vehicle: CondoVehicle): void {
    this.vehicles.update((vehicles) => [...vehicles, vehicle]);
  }

  renewVehicle(vehicle: CondoVehicle): void {
    this.vehicles.update((vehicles) => vehicles.map((other) => (other._id === vehicle._id ? vehicle : other)));
  }

  removeVehicle({ _id }: CondoVehicle): void {
    this.vehicles.update((vehicles) => vehicles.filter((other) => other._id !== _id));
  }

  /** Points out the masked numbers that were typed over in part: what was typed would be lost. */
  hasPartlyTyped(): boolean {
    const numbers = [this.phone, ...this.documents().map(({ number }) => number)].filter((number) => number.hasError('partly'));
    numbers.forEach((number) => number.markAsTouched());
    return numbers.length > 0;
  }

  /** The contact as it is to be saved. */
  read(): CondoContact {
    const { name, type, obs } = this.group.getRawValue();
    const [firstName, ...lastNames] = name.split(' ');
    const contact = new CondoContact(this.contact);
    const ids = this.documents()
      .map(({ document }) => document)
      .filter(({ type, number }) => type && number);
    return Object.assign(contact, {
      firstName,
      lastName: lastNames.join(' '),
      phones: this.readPhones(),
      type,
      obs,
      ids,
      condoVehicles: this.vehicles(),
      picture: this.picture(),
    });
  }

  /** The form shows the first one: the others stay as they are. */
  private readPhones(): string[] {
    const phone = this.phone.value;
    const { phones } = this.contact;
    return !phone || isMasked(phone) || phone === this.knownPhone ? phones : [phone, ...phones.slice(1)];
  }

  private showPhone(phone = ''): void {
    this.knownPhone = formatPhoneToShow(phone);
    this.phone.setValue(this.knownPhone);
  }
}
