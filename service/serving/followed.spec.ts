/*
 * Checks who is told in silence that a record on their screens has changed. One service, filled
 * with a few records at the start, runs for all the tests. For each row of a table a group of
 * people starts to listen, a sender makes one call, and the names of those who heard of the change
 * are compared with the expected ones. The rows share their data, so what one has changed stays so
 * for the next. The test at the end covers a post that is refused after a part of it was made.
 */
import { expect, it, vi } from 'vitest';
import { HOME, PASSWORD, start } from '../testing';

/**
 * The ids given here are the ones that the rows below expect in the pushes. The pet and the
 * dependent of u101 are to reach bruno but not carla, the car of u202 carla but not bruno.
 */
const { as, pushesTo } = await start({
  // Anybody may have signed up with the address that the condo has invited.
  users: [{ _id: 'rita', email: 'rita@moradix.test', password: PASSWORD, activated: false, condos: [HOME], condosUnentered: [HOME] }],
  occurrences: [{ _id: 'parcel', condo: HOME, type: 'GATE', subType: 'DELIVERY', createdBy: 'caio', viewers: { residences: ['u101'] } }],
  advertises: [
    { _id: 'bike', condo: HOME, title: 'Bicicleta', description: 'Aro 29', state: 'USED', category: 'SPORTS', createdBy: 'carla' },
  ],
  'lost-and-founds': [{ _id: 'umbrella', condo: HOME, title: 'Guarda-chuva', local: 'Saguão', foundAt: '2026-01-01' }],
  'device-requests': [{ _id: 'tag', condo: HOME, residence: 'u202', user: 'carla', type: 'TAG', createdBy: 'carla' }],
  pets: [{ _id: 'rex', condo: HOME, residence: 'u101', name: 'Rex', createdBy: 'bruno' }],
  dependents: [{ _id: 'lia', condo: HOME, residence: 'u101', name: 'Lia', createdBy: 'bruno' }],
  vehicles: [{ _id: 'car', condo: HOME, residence: 'u202', plate: 'AYB4C21', createdBy: 'carla' }],
  faqs: [{ _id: 'noise', condo: HOME, question: 'Até quando posso fazer barulho?', answer: 'Até as 22h' }],
  'finance-transactions': [{ _id: 'power', condo: HOME, checkingAccount: 'bank', value: 620, date: '2026-05-10' }],
  'checking-accounts': [{ _id: 'bank', condo: HOME, name: 'Banco' }],
  'reservation-locals': [{ _id: 'grill', condo: HOME, name: 'Churrasqueira', value: 80 }],
  contacts: [{ _id: 'alice', condo: HOME, type: 'VISITOR', firstName: 'Alice' }],
  'rating-locals': [{ _id: 'pool', condo: HOME, title: 'Piscina', description: 'Água e vestiários' }],
});
/**
 * The names heard are joined in this order, so each row has to list its people in the same one. No
 * row expects eva or olga: a change that reaches them fails the test.
 */
const PEOPLE = ['gil', 'davi', 'bruno', 'carla', 'eva', 'olga'];

// The row that removes carla has to stay last, because others before it expect her to hear of
// changes. Its push is about her device request, which the call itself doesn't name.
it.each<[string, string, string, 'post' | 'put' | 'delete', string, object?]>([
  ['GATE-RECORD-CHANGED parcel', 'gil davi bruno', 'caio', 'post', 'occurrences/parcel/comments', { description: 'Olá' }],
  ['ADS-CHANGED bike', 'gil davi bruno carla', 'carla', 'put', 'advertises/bike', { price: 300 }],
  ['LOST-AND-FOUNDS-CHANGED umbrella', 'gil davi bruno carla', 'caio', 'put', 'lost-and-founds/umbrella/withdraw', { withdrawBy: 'Rui' }],
  ['PETS-CHANGED rex', 'gil bruno', 'bruno', 'put', 'residences/u101/pets/rex', { name: 'Rex II' }],
  ['DEPENDENTS-CHANGED lia', 'gil bruno', 'ana', 'delete', 'dependents/lia'],
  ['VEHICLES-CHANGED car', 'gil carla', 'ana', 'put', 'vehicles/car', { color: 'Azul' }],
  ['FAQS-CHANGED noise', 'gil davi bruno carla', 'ana', 'put', 'faqs/noise', { answer: 'Até as 21h' }],
  ['RATINGS-CHANGED pool', 'gil davi bruno carla', 'bruno', 'post', 'rating-local/pool/rating', { description: 'Boa' }],
  ['FINANCES-CHANGED power', 'gil', 'ana', 'put', 'finance-transactions/power', { value: 6200 }],
  ['RESERVATION-LOCALS-CHANGED grill', 'gil davi bruno carla', 'ana', 'put', 'reservation-locals/grill/disable'],
  ['CONTACTS-CHANGED alice', 'gil davi bruno carla', 'caio', 'delete', 'contacts/alice'],
  ['UNIT-CHANGED u202', 'gil davi bruno carla', 'ana', 'put', 'residences/u202', { params: { residentCanUsePanicEvent: false } }],
  ['USER-CHANGED', 'carla', 'ana', 'put', 'residences/u202/panic-events', { residentCanUsePanicEvent: true }],
  ['DOCUMENTS-CHANGED', 'gil davi bruno carla', 'ana', 'put', '', { documents: [] }],
  ['DEVICE-REQUESTS-CHANGED tag', 'gil davi', 'ana', 'delete', 'users/carla'],
])('%s reaches the open lists of %s', async (change, expected, sender, method, path, body) => {
  // Everybody has to listen before the call is made: a change is told only to those who are
  // listening when it is written.
  const heard = await Promise.all(PEOPLE.map(pushesTo));
  expect((await as(sender)[method](`condos/${HOME}/${path}`, body)).status).toBe(200);
  // Some pushes name no record, and then the type stands alone, as in "USER-CHANGED". Otherwise
  // both count, as in "PETS-CHANGED rex".
  const told = () =>
    PEOPLE.filter((_, index) =>
      heard[index]!.some(({ additionalData: { type, record } }) => [type, record].filter(Boolean).join(' ') === change),
    );
  await expect.poll(() => told().join(' ')).toBe(expected);
});

it('goes on after a post that was taken back at once', async () => {
  const log = vi.spyOn(console, 'error');
  const [heard, overheard] = [await pushesTo('bruno'), await pushesTo('rita')];
  const notice = { type: 'ADVICE', title: 'Água', description: 'Volta às 18h' };
  // The empty second entry fails the whole list, so the first notice is new and gone again before
  // anybody is told. tellOfChanges then finds neither a record nor a state before, and has to skip
  // it.
  expect((await as('ana').post(`condos/${HOME}/occurrences`, [notice, {}])).status).toBe(400);
  await as('ana').post(`condos/${HOME}/occurrences`, notice);
  await expect.poll(() => heard.filter(({ additionalData }) => additionalData['type'] === 'POST-CHANGED')).toHaveLength(1);
  // Bruno's push has arrived by now, so there was something to overhear. Rita is only invited and
  // must hear nothing.
  expect(overheard).toEqual([]);
  expect(log).not.toHaveBeenCalled();
});
