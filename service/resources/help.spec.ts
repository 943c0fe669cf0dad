/*
 * Checks the limits on a condo's questions and answers, and how partners' phones and emails are
 * masked and revealed.
 */
import { expect, it } from 'vitest';
import { HOME, start } from '../testing';

const CONTACTS = { emails: ['oi@padaria.test'], phones: ['4133334455', '41991234567'] };
const { as } = await start({
  partners: [
    { _id: 'z', name: 'Zelo', order: 1, ...CONTACTS },
    { _id: 'b', name: 'Bolos', order: 1, ...CONTACTS, openContacts: true },
  ],
});

// An answer may have 3000 characters but not 3001, and can't be left out.
it.each([
  ['Oi', 'Tudo bem', 400],
  ['Tudo', 'x'.repeat(3000), 200],
  ['Tudo', 'x'.repeat(3001), 400],
  ['Tudo', undefined, 400],
])('takes no question "%s" with too little or too much to say', async (question, answer, status) =>
  expect((await as('ana').post(`condos/${HOME}/faqs`, { question, answer })).status).toBe(status),
);

it('masks the contacts of partners, and shows them on demand', async () => {
  // Both partners have `order` 1, so the name decides: Bolos, with `openContacts`, comes first and
  // Zelo, with masked contacts, second.
  const { body } = await as('nina').get('partners?$sort=order name');
  expect(body[0]).toMatchObject({ name: 'Bolos', ...CONTACTS });
  for (const value of [...body[1].emails, ...body[1].phones]) expect(value).toContain('*');
  expect((await as('nina').get('partners/z/lgpd/phones?$select=phones')).body).toEqual({ phones: CONTACTS.phones });
});
