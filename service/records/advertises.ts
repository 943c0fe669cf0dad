import { code, computed, flag, number, ref, refs, text } from '../engine/fields';
import { Collection, type Reader } from './collection';
import { condos } from './condos';
import { has, MEMBERS } from './roles';

const isOfCondo = ({ user }: Reader, { condo }: { condo?: string }): boolean => has(user, condo, ...MEMBERS);

/** What residents offer each other, and with `public` the people of all condos. */
export const advertises = new Collection(
  'advertises',
  {
    condo: ref('condos', { fixed: true }),
    title: text({ min: 3 }),
    description: text({ min: 3, max: 400 }),
    /** In reais. */
    price: number(),
    phone: text(),
    state: code(['NEW', 'USED'], { min: 1 }),
    category: code(
      ['FOOD', 'PET', 'CHILD', 'ELECTRONIC', 'JOB_SERVICE', 'SPORTS', 'REALTY', 'FASHION_BEAUTY', 'FURNITURE', 'VEHICLE', 'OTHER'],
      { min: 1 },
    ),
    public: flag(),
    pictures: refs('files'),
    /** The residence of the author. People of other condos don't learn where that is. */
    residence: ref('residences', { own: true }),
    city: computed(text(), ({ condo }) => condos.get(condo)?.city),
  },
  { index: ['condo'], followed: 'ADS-CHANGED', readable: (reader, ad) => ad.public || isOfCondo(reader, ad), clear: isOfCondo },
);
