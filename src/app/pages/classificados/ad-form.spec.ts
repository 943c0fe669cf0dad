/*
 * Checks how the ad form reads what was typed and what it sends back. The first cases cover the
 * price and the phone number of a new ad. The later ones start from a stored ad, change the form,
 * and lay the draft over the values the service has by then, which shows which side wins for a
 * field and whose unit the ad is filed under.
 */
import { buildAdvertise, buildAdvertiseBack, valuesOf } from '@app/models/advertise';
import { Json } from '@app/models/entity';
import { User } from '@app/models/user';
import { AdForm } from './ad-form';

const condo = { _id: 'c1' };
/**
 * Bruno lives in u101 while the stored ad belongs to carla in u202, so the unit in the result
 * tells which rule was applied.
 */
const bruno = new User({ _id: 'bruno', condos: [condo], defaultCondo: condo, residencesUser: [{ _id: 'u101', condo }] });
const STORED = {
  _id: 'ad',
  title: 'Bicicleta',
  description: 'Aro 29',
  price: 1250.5,
  phone: '41987654321',
  state: 'USED',
  category: 'SPORTS',
  public: false,
  residence: { _id: 'u202' },
  createdBy: { _id: 'carla' },
  pictures: ['p1', { _id: 'p2' }],
};
/**
 * Builds the ad anew for a call, with some fields replaced, to stand for what the service has now.
 */
const stored = (changes: Json = {}) => buildAdvertise({ ...STORED, ...changes });

it.each([
  ['R$ 1.250,00', 1250],
  ['R$ ,50', 0.5],
  ['R$ 5', 5],
  ['R$ -3,00', 3],
  ['', undefined],
])('reads the price "%s" as %s', (price, amount) => {
  const form = new AdForm(bruno);
  form.group.patchValue({ price });
  expect(form.values().price).toBe(amount);
});

it.each([
  ['(41) 3333-4444', true],
  ['(41) 98765-4321', true],
  ['(41) 3333-444', false],
  ['0800 765 4321', false],
])('takes the phone number "%s": %s', (phone, isValid) => {
  const form = new AdForm(bruno);
  // The other required fields are filled in, so the phone number alone decides whether the group
  // is valid.
  form.group.patchValue({ title: 'Sofá', description: 'Azul', category: 'FURNITURE', phone });
  expect(form.group.valid).toBe(isValid);
});

it('sends what was changed over what the ad has become meanwhile, and leaves it with its own unit', () => {
  const form = new AdForm(bruno, stored());
  form.group.patchValue({ title: 'Bicicleta azul', price: '' });
  // Drops p1 and keeps p2.
  form.pictures.update((pictures) => pictures.slice(1));
  // Title, price and pictures come from the form. The description was not touched there, so the
  // newer "Aro 26" stays instead of the "Aro 29" the form started with.
  expect(buildAdvertiseBack(form.draft.over(valuesOf(stored({ description: 'Aro 26', residence: 'u202' }))))).toEqual({
    title: 'Bicicleta azul',
    description: 'Aro 26',
    price: undefined,
    phone: '41987654321',
    state: 'USED',
    category: 'SPORTS',
    public: false,
    residence: 'u202',
    pictures: ['p2'],
  });
});

it('leaves out the pictures of an ad without any, and files it under the unit of its author', () => {
  // With bruno as the author, his own u101 replaces the stored u202.
  const ad = stored({ createdBy: 'bruno', pictures: ['p1'] });
  const form = new AdForm(bruno, ad);
  form.pictures.set([]);
  const body = buildAdvertiseBack(form.draft.over(valuesOf(ad)));
  expect([body.residence, 'pictures' in body]).toEqual(['u101', false]);
});
