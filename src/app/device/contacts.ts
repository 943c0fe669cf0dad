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
    return file ? parseContactCards(decode(await file.arrayBuffer())) : [];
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

/** Cards come from phones of all ages: most are in UTF-8, the others in the letters of old computers. */
function decode(bytes: ArrayBuffer): string {
  const [first] = new Uint8Array(bytes);
  // The mark at the start of a file in UTF-16, which has none of these bytes otherwise.
  const others = first === 0xff ? 'utf-16le' : first === 0xfe ? 'utf-16be' : 'windows-1252';
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder(others).decode(bytes);
  }
}

export function parseContactCards(file: string): PhoneContact[] {
  const contacts = file.split(/^BEGIN:VCARD/im).flatMap((card) => parseContactCard(card) ?? []);
  if (!contacts.length) {
    throw new ContactsError(ContactsError.UNKNOWN);
  }
  return contacts;
}

function parseContactCard(card: string): PhoneContact | undefined {
  const lines = card
    // A long line goes on in the next one: after a "=" where letters are coded, after a blank elsewhere.
    .replace(/^[^:\r\n]*QUOTED-PRINTABLE[^:\r\n]*:(?:.*=\r?\n)+/gim, (line) => line.replace(/=\r?\n/g, ''))
    .replace(/\r?\n[ \t]/g, '')
    .split(/\r?\n/);
  const values = (name: string) => {
    const pattern = new RegExp(`^(?:[\\w-]+\\.)?${name}(;[^:]*)?:(.*)$`, 'i');
    return lines.flatMap((line) => {
      const [, parameters, value] = line.match(pattern) ?? [];
      return value ? [/QUOTED-PRINTABLE/i.test(parameters) ? decodeQuoted(value) : value] : [];
    });
  };
  const [fullName] = values('FN').map(unescapeText);
  const [familyName = '', givenName = ''] = values('N')[0]?.split(';').map(unescapeText) ?? [];
  const contact = {
    ...(givenName || familyName ? { givenName, familyName } : splitName(fullName)),
    emails: values('EMAIL'),
    phones: values('TEL').map((phone) => phone.replace(/^tel:/i, '')),
  };
  return contact.givenName || contact.familyName || contact.phones.length || contact.emails.length ? contact : undefined;
}

function decodeQuoted(value: string): string {
  const bytes = value.replace(/=([\dA-F]{2})/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16)));
  return decode(Uint8Array.from(bytes, (letter) => letter.charCodeAt(0)).buffer);
}

function unescapeText(text: string): string {
  return text
    .replace(/\\n/gi, ' ')
    .replace(/\\(.?)/g, '$1')
    .trim();
}

function splitName(fullName = ''): { givenName: string; familyName: string } {
  const [givenName, ...rest] = fullName.trim().split(/\s+/);
  return { givenName, familyName: rest.join(' ') };
}
