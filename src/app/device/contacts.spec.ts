/*
 * Feeds parseContactCards cards as phones of different ages write them. Each row holds the lines
 * between BEGIN and END, then the expected given name, family name and number of phones.
 */
import { parseContactCards } from './contacts';

describe('parseContactCards', () => {
  it.each([
    [
      'names in parts',
      'N:Souza;Ana Maria;;;\nitem1.TEL;type=CELL:+55 11 98888-7777\nTEL:1133334444\nEMAIL:ana@example.com',
      ['Ana Maria', 'Souza', 2],
    ],
    ['a full name alone', 'FN:Ana Souza Lima\nTEL;VALUE=uri:tel:+5511988887777', ['Ana', 'Souza Lima', 1]],
    [
      'an old card with coded letters and a broken line',
      'N;CHARSET=UTF-8;ENCODING=QUOTED-PRINTABLE:Jo=C3=A3=\r\nozinho;Z=C3=A9',
      ['Zé', 'Joãozinho', 0],
    ],
    [
      'an older one in other letters, with a picture',
      'N;CHARSET=ISO-8859-1;ENCODING=QUOTED-PRINTABLE:Concei=E7=E3o;Jo=E3o\nPHOTO;ENCODING=b:/9j/4AA=\nTEL:4133221100',
      ['João', 'Conceição', 1],
    ],
    ['signs that are part of a name', 'N:Lima\\, Jr.;Rui\nFN:Rui', ['Rui', 'Lima, Jr.', 0]],
    ['a number without a name', 'N:;;;;\nTEL:4133221100', ['', '', 1]],
  ])('reads %s', (_, lines, [givenName, familyName, phones]) => {
    // A second card follows, so a coded or folded line that ran on past its own card would show.
    const other = 'BEGIN:VCARD\nFN:Rui\nTEL:1\nEND:VCARD';
    const [contact, ...others] = parseContactCards(`BEGIN:VCARD\n${lines}\nEND:VCARD\n${other}`);
    expect(others).toMatchObject([{ givenName: 'Rui', phones: ['1'] }]);
    expect(contact).toMatchObject({ givenName, familyName });
    expect(contact.phones).toHaveLength(phones as number);
    expect(contact.phones.join()).not.toContain('tel:');
  });

  // Without BEGIN:VCARD the text stays one piece that yields no name, phone or mail, and an empty
  // list throws.
  it('refuses a file that is no card', () => {
    expect(() => parseContactCards('%PDF-1.4')).toThrow();
  });
});
