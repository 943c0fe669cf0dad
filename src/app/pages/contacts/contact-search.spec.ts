/*
 * Pins down the queries made from a search text: by name, by document number, or by digits alone.
 */
import { expect, it } from 'vitest';
import { contactFilter, numberFilter } from './contact-search';

const word = ($regex: string) => ({ $or: [{ firstName: { $regex, $options: 'i' } }, { lastName: { $regex, $options: 'i' } }] });
const document = ($regex: string) => ({ ids: { $elemMatch: { number: { $regex, $options: 'i' } } } });

// A single blank is still a text, so it gives a condition with an empty word, and so does a double
// blank between names. One digit is enough to search documents instead.
it.each([
  ['', {}],
  [' ', { $and: [word('')] }],
  ['Ana  Clara', { $and: [word('[a,á,à,ä,ã,â]n[a,á,à,ä,ã,â]'), word(''), word('[c, ç]l[a,á,à,ä,ã,â]r[a,á,à,ä,ã,â]')] }],
  ['Antônio', { $and: [word('[a,á,à,ä,ã,â]ntôn[i,í,ï][o,ó,ö,ò,õ]')] }],
  ['Maria 2', document('Maria 2')],
  [' 529.98', document(String.raw`529\.98`)],
])('searches the register for "%s"', (text, filter) => expect(contactFilter(text)).toEqual(filter));

it('looks for the digits alone of what can only be a number', () => {
  expect(numberFilter('(11) 98765')).toEqual({ $or: [document('1198765'), { phones: { $regex: '1198765' } }] });
  // The phone condition loses the country's 55, as the numbers of imported contacts do.
  expect(numberFilter('+55 11 98765-4321')).toMatchObject({ $or: [{}, { phones: { $regex: '11987654321' } }] });
  expect(numberFilter('1.234.567-X')).toMatchObject({ $or: [document('1234567'), {}] });
  expect(numberFilter('Maria 2')).toBeUndefined();
});
