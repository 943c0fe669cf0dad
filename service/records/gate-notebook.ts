import { code, ref, text } from '../engine/fields';
import { has, STAFF } from '../engine/rights';
import { Collection } from '../engine/store';

const fields = {
  condo: ref('condos', { fixed: true }),
  description: text({ min: 3 }),
  type: code(['MESSAGE', 'POST_SHIFT_ENTRANCE', 'POST_SHIFT_EXIT'], { default: 'MESSAGE' }),
  priority: code(['URGENT', 'HIGH', 'MODERATE', 'LOW', 'ROUTINE']),
  /** The author's at the time of writing. */
  role: code(['OWNER', 'ADMIN', 'GATEKEEPER'], { fixed: true }),
};

/** What the people at the gate write down for each other. */
export const gateNotebook = new Collection('gate-notebook', fields, {
  index: ['condo'],
  readable: ({ user }, { condo }) => has(user, condo, ...STAFF),
});
