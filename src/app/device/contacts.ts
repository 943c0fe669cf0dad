import { chooseFile } from './file-chooser';
import { native } from './native';

export interface PhoneContact {
  givenName: string;
  familyName: string;
  emails: string[];
  phones: string[];
}

/** Why the address book gave nothing, by its number. */
export class ContactsError extends Error {
  static readonly UNKNOWN = 0;
  static readonly NOT_OPENED = 3;

  constructor(readonly code: number) {
    super(`Contacts: ${code}`);
  }
}

interface ContactPicker {
  select(properties: string[]): Promise<{ name?: string[]; email?: string[]; tel?: string[] }[]>;
}

/**
 * Lets the person choose one entry of the phone's address book, or a file of contact cards (.vcf) where the browser opens
 * no address book: it may hold several. Yields none when it is closed without a choice.
 */
export async function pickContacts(): Promise<PhoneContact[]> {
  const shell = native('Contacts');
  if (shell) {
    return [await pickThroughShell(shell['pickContact'])];
  }
  const book = (navigator as { contacts?: ContactPicker }).contacts;
  if (!book) {
    const file = await chooseFile({ accept: '.vcf,text/vcard,text/x-vcard' });
    return file ? parseContactCards(await file.text()) : [];
  }
  const chosen = await book.select(['name', 'email', 'tel']).catch(notOpened);
  return chosen.map(({ name, email = [], tel = [] }) => ({ ...splitName(name?.[0]), emails: email, phones: tel }));
}

interface ShellContact {
  name?: { given?: string | null; family?: string | null };
  emails?: { address?: string | null }[];
  phones?: { number?: string | null }[];
}

async function pickThroughShell(pick: (options: unknown) => Promise<unknown>): Promise<PhoneContact> {
  const options = { projection: { name: true, emails: true, phones: true } };
  const { contact } = (await pick(options).catch(({ code }: { code?: unknown }) => {
    throw new ContactsError(typeof code === 'number' ? code : ContactsError.NOT_OPENED);
  })) as { contact: ShellContact };
  return {
    givenName: contact.name?.given ?? '',
    familyName: contact.name?.family ?? '',
    emails: (contact.emails ?? []).flatMap(({ address }) => address ?? []),
    phones: (contact.phones ?? []).flatMap(({ number }) => number ?? []),
  };
}

function notOpened(): never {
  throw new ContactsError(ContactsError.NOT_OPENED);
}

export function parseContactCards(file: string): PhoneContact[] {
  const contacts = file.split(/^BEGIN:VCARD/im).flatMap((card) => parseContactCard(card) ?? []);
  if (!contacts.length) {
    throw new ContactsError(ContactsError.UNKNOWN);
  }
  return contacts;
}

function parseContactCard(card: string): PhoneContact | undefined {
  // Long lines go on in the next one, after a blank or after a "=".
  const lines = card
    .replace(/\r?\n[ \t]/g, '')
    .replace(/=\r?\n/g, '')
    .split(/\r?\n/);
  const values = (name: string) =>
    lines.flatMap((line) => {
      const [, parameters, value] = line.match(new RegExp(`^(?:[\\w-]+\\.)?${name}(;[^:]*)?:(.*)$`, 'i')) ?? [];
      return value
        ? [/QUOTED-PRINTABLE/i.test(parameters) ? decodeURIComponent(value.replace(/%/g, '=25').replace(/=/g, '%')) : value]
        : [];
    });
  const [fullName] = values('FN');
  const [name] = values('N');
  if (!fullName && !name) {
    return undefined;
  }
  const [familyName = '', givenName = ''] = name?.split(';') ?? [];
  return {
    ...(givenName || familyName ? { givenName, familyName } : splitName(fullName)),
    emails: values('EMAIL'),
    phones: values('TEL').map((phone) => phone.replace(/^tel:/i, '')),
  };
}

function splitName(fullName = ''): { givenName: string; familyName: string } {
  const [givenName, ...rest] = fullName.trim().split(/\s+/);
  return { givenName, familyName: rest.join(' ') };
}
