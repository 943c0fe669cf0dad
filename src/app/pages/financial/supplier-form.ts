import { signal, WritableSignal } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { CondoContact } from '@app/models/contact';
import { File } from '@app/models/file';
import { optionalEmailValidator } from '@app/util/form-validators';
import { digitsOf, formatPhoneToShow } from '@app/util/formatters';

/** Lists of which the form shows the first entry. They arrive masked. */
export type PersonalList = 'phones' | 'emails';

/** The form of a supplier, locked at first for one that exists. */
export class SupplierForm {
  readonly group = new FormGroup({
    firstName: textControl(Validators.required, Validators.minLength(2)),
    lastName: textControl(Validators.required, Validators.minLength(2)),
    company: textControl(),
    // The length of the shortest complete number with its punctuation.
    phones: textControl(Validators.minLength(13)),
    emails: textControl(optionalEmailValidator),
  });
  readonly picture: WritableSignal<File | null>;
  private readonly lists: Record<PersonalList, string[]> = { phones: [], emails: [] };
  readonly draft = new Draft(() => this.read());

  constructor(private readonly supplier?: CondoContact) {
    this.picture = signal(supplier?.picture ?? null);
    if (supplier) {
      const { firstName, lastName, company, phones, emails, phone, email = '' } = supplier;
      this.lists = { phones, emails };
      this.group.setValue({ firstName, lastName, company, phones: formatPhoneToShow(phone ?? ''), emails: email });
      this.group.disable();
      this.draft.start();
    }
  }

  /** Opens the fields, but for the masked ones. */
  unlock(): void {
    const { phones, emails, ...texts } = this.group.controls;
    Object.values(texts).forEach((control) => control.enable());
    if (!phones.value) phones.enable();
    if (!emails.value) emails.enable();
  }

  /** Opens a masked field, now that the clear values have come. */
  reveal(list: PersonalList, values: string[]): void {
    const control = this.group.controls[list];
    const [first = ''] = values;
    this.lists[list] = values;
    control.setValue(list === 'phones' ? formatPhoneToShow(first) : first);
    control.enable();
    this.draft.learn({ [list]: values });
  }

  private read() {
    const { phones, emails, ...texts } = this.group.getRawValue();
    const values = {
      ...texts,
      type: 'SUPPLIER',
      phones: this.listWith('phones', digitsOf(phones)),
      emails: this.listWith('emails', emails),
      picture: this.picture()?.id,
    };
    // Of a new supplier, what is empty isn't named.
    return this.supplier ? values : Object.fromEntries(Object.entries(values).filter(([, value]) => value?.length));
  }

  /** The other entries stay. */
  private listWith(list: PersonalList, first: string): string[] {
    return this.group.controls[list].disabled ? this.lists[list] : [first, ...this.lists[list].slice(1)].filter(Boolean);
  }
}
