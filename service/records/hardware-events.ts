import { code, ref, text } from '../engine/fields';
import { Collection } from '../engine/store';

/** What the access hardware and the panic button have reported. */
export const hardwareEvents = new Collection(
  'hardwareEvents',
  {
    condo: ref('condos', { fixed: true }),
    residence: ref('residences'),
    user: ref('users'),
    eventType: code(['PANIC', 'WARNING', 'RESIDENT', 'VISITOR', 'UNKNOWN_PLATE', 'OTHER', 'TRIGGER']),
    label: text(),
  },
  { index: ['condo'] },
);
