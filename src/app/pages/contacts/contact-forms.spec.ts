/*
 * These specs check how typed values meet masked ones in the two contact forms, and how contacts
 * of the phone are taken over. Both forms are opened with the same stored contact, whose phones,
 * e-mails and document numbers carry asterisks, and what they would send is compared with it. The
 * rule throughout is that an untouched masked value goes back as it came, and that only a whole
 * new value replaces it.
 */
import { describe, expect, it } from 'vitest';
import { CondoContact, Contact } from '@app/models/contact';
import { IdDocument } from '@app/models/id-document';
import { ContactForm } from './contact-form';
import { contactFromPhone, formattedImportedPhone, importFailure } from './phone-import';
import { QuickContactForm } from './quick-contact-form';

/**
 * Built anew on each call, so that a form under test never shares its contact with the expected
 * value.
 */
const stored = () =>
  new CondoContact({
    _id: 'c',
    firstName: 'Emma',
    lastName: 'Fischer',
    birthDate: '3000-06-15',
    type: 'VISITOR',
    company: 'Visitas',
    phones: ['119****4321', '113***1100'],
    emails: ['e***@visita.test', 'f***@visita.test'],
    ids: [
      { type: 'CPF', number: '***982247**', pictures: [{ _id: 'p' }] },
      { type: 'PASSPORT', number: '***7Y9**' },
    ],
    condoVehicles: [{ _id: 'v1' }, { _id: 'v2' }],
  });
const sent = (contact: Contact) => contact.createBackObject();

describe("the gate's form", () => {
  it('sends back all that it was opened with, revealed or not', () => {
    const form = new ContactForm(stored());
    expect(sent(form.read())).toEqual(sent(stored()));
    form.revealPhone(['11987654321', '1133221100']);
    expect(form.phone.value).toBe('(11) 98765-4321');
    // The revealed number equals the one the form knows, so `read` takes it for unchanged and
    // returns the stored, masked phones. Revealing alone must not count as an edit.
    expect(sent(form.read())).toEqual(sent(stored()));
    form.group.patchValue({ name: 'Emma Braun' });
    // The first name is still "Emma", and the revealed phone is no change either, so the draft
    // holds the last name alone.
    expect(form.draft.changes()).toEqual({ lastName: 'Braun' });
  });

  it('asks for the whole number where only a part of a masked one was typed over', () => {
    const form = new ContactForm(stored());
    const [cpf] = form.documents();
    expect(form.hasPartlyTyped()).toBe(false);
    // The asterisks at the end remain, yet the text is no longer the stored `***982247**`: neither
    // a whole number nor the one to keep.
    cpf.number.setValue('529982247**');
    expect(form.hasPartlyTyped()).toBe(true);
    cpf.number.setValue(cpf.stored.number);
    // The stored number is back, but it may be kept only under its stored type. The change of type
    // validates the number again, and with RG the same text is refused until CPF returns.
    cpf.type.setValue('RG');
    expect(form.hasPartlyTyped()).toBe(true);
    cpf.type.setValue('CPF');
    form.phone.setValue('(11) 9****-9999');
    expect(form.hasPartlyTyped()).toBe(true);
  });

  it('changes the first phone alone, and only by a whole new number', () => {
    const form = new ContactForm(stored());
    // An emptied field and a number that still has an asterisk both leave the stored phones alone.
    // The third row replaces the first phone, while the second stays masked.
    for (const [typed, phones] of [
      ['', ['119****4321', '113***1100']],
      ['(11) 9****-432', ['119****4321', '113***1100']],
      ['(11) 90000-1111', ['11900001111', '113***1100']],
    ] as const) {
      form.phone.setValue(typed);
      expect(form.read().phones).toEqual(phones);
    }
    // A whole number typed by somebody outranks the revealed one, whereas the half-masked text
    // further down gives way to it.
    form.revealPhone(['11987654321']);
    expect(form.phone.value).toBe('(11) 90000-1111');
    form.phone.setValue('(11) 9****-432');
    form.revealPhone(['11987654321']);
    expect(form.phone.value, 'where a key was only touched').toBe('(11) 98765-4321');
  });

  it('reveals the documents that are still there and masked, wherever they stand by now, and drops incomplete ones', () => {
    const form = new ContactForm(stored());
    const [cpf] = form.documents();
    // The passport was second in the stored contact, but the clear list has it first. At its old
    // place stands a CPF, whose type doesn't match, so the search goes on through the whole list.
    form.removeDocument(cpf);
    form.addDocument();
    // Two blank documents are added and only the first is filled in; `read` drops the other for
    // want of a type and a number.
    form.addDocument();
    const [, added] = form.documents();
    added.type.setValue('RG');
    added.number.setValue('123');
    form.revealDocuments([
      new IdDocument({ type: 'PASSPORT', number: 'C4X7Y91K' }),
      new IdDocument({ type: 'CPF', number: '52998224725' }),
    ]);
    expect(form.read().ids).toMatchObject([
      { type: 'PASSPORT', number: 'C4X7Y91K' },
      { type: 'RG', number: '123' },
    ]);
  });

  // The last row starts with a blank: splitting gives '', 'Ana', '' and 'Sá', so the first name is
  // empty and the rest keeps its double blank.
  it.each([
    ['Ana Maria da Silva', 'Ana', 'Maria da Silva'],
    ['Ana', 'Ana', ''],
    [' Ana  Sá', '', 'Ana  Sá'],
  ])('splits the name "%s" at its first blank', (name, firstName, lastName) => {
    const form = new ContactForm();
    form.group.patchValue({ name });
    expect(form.read()).toMatchObject({ firstName, lastName });
  });
});

describe('the short form', () => {
  it('accepts what it was opened with, and changes the first of each alone', () => {
    const form = new QuickContactForm(stored(), true);
    expect(form.group.valid).toBe(true);
    expect(sent(form.read(null))).toMatchObject({
      birthDate: '3000-06-15',
      phones: ['119****4321', '113***1100'],
      emails: ['e***@visita.test', 'f***@visita.test'],
      ids: [{ number: '***982247**', pictures: ['p'] }, { number: '***7Y9**' }],
    });
    form.group.patchValue({ name: '  joão   DA silva ', phone: '(41) 3322-1100', email: 'novo@visita.test', doc: '390.533.447-05' });
    expect(form.group.valid).toBe(true);
    expect(sent(form.read(null))).toMatchObject({
      firstName: 'João',
      lastName: 'Da Silva',
      phones: ['4133221100', '113***1100'],
      emails: ['novo@visita.test', 'f***@visita.test'],
      ids: [{ type: 'CPF', number: '39053344705', pictures: ['p'] }, { number: '***7Y9**' }],
    });
  });

  // The columns are type, number, whether a document is required, and the expected validity. An
  // empty RG passes when not required, but an empty CPF fails even then.
  it.each([
    ['RG', '', false, true],
    ['RG', '', true, false],
    ['RG', '12.345-X', true, true],
    ['CPF', '', false, false],
    ['CPF', '111.111.111-11', false, false],
    ['CPF', '529.982.247-25', false, true],
  ] as const)('takes the %s "%s" (required: %s) as valid: %s', (docType, doc, isRequired, isValid) => {
    const { group } = new QuickContactForm(new Contact(), isRequired);
    group.patchValue({ docType });
    group.patchValue({ doc });
    expect(group.controls.doc.valid).toBe(isValid);
  });

  it('asks for the whole of what was masked and is typed over in part, or gets another type', () => {
    const { group } = new QuickContactForm(stored(), false);
    group.patchValue({ docType: 'RG' });
    expect(group.controls.doc.value).toContain('*');
    expect(group.valid).toBe(false);
    group.patchValue({ phone: '(11) 9****-9999', email: 'ex***@visita.test' });
    // Setting a value from code leaves a control pristine, unlike typing. Marking it dirty runs no
    // validator, hence the explicit update after it.
    group.controls.email.markAsDirty();
    group.controls.email.updateValueAndValidity();
    expect([group.controls.phone.valid, group.controls.email.valid]).toEqual([false, false]);
  });
});

describe("the phone's contacts", () => {
  // A leading 55 is dropped only where a full number remains: `55 11 3322-1100` loses it, while
  // the ten digits of `5533221100` already are area and number.
  it.each([
    ['+55 (11) 98765-4321', '11987654321'],
    ['55 11 3322-1100', '1133221100'],
    ['5533221100', '5533221100'],
    ['0 15 11 98765-4321', '11987654321'],
    ['0 (15 11) 3322-1100', '1133221100'],
    ['011 98765-4321', '11987654321'],
  ])('keeps area and number of "%s"', (phone, kept) => expect(formattedImportedPhone(phone)).toBe(kept));

  it('come in with all that they have', () => {
    const contact = contactFromPhone({ givenName: 'Rui', familyName: '', emails: ['a@b.cc'], phones: ['1133221100', '+55 11 98765-4321'] });
    expect(contact).toMatchObject({ _id: '', firstName: 'Rui', type: 'VISITOR', phones: ['1133221100', '11987654321'] });
  });

  // For the empty text the picker page opens no alert. The other two differ only in their final
  // full stop, which tells the specific message from the general one.
  it('say why they gave nothing, but not that nobody was chosen', () => {
    expect([importFailure(3), importFailure(6), importFailure(99)]).toEqual([
      'Não foi possível abrir sua lista de contatos',
      '',
      'Não foi possível abrir sua lista de contatos.',
    ]);
  });
});
