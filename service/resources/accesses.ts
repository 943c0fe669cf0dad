import type { FastifyInstance } from 'fastify';
import { localNow } from '../engine/days';
import { badRequest } from '../engine/failure';
import { code, date, ref, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from '../records/collection';
import { CONTACT_TYPES } from '../records/contacts';
import { ofHousehold } from '../records/residences';
import { MANAGERS, MEMBERS, STAFF } from '../records/roles';
import { serve } from '../serving/resource';

const fields = {
  condo: ref('condos', { fixed: true }),
  /** Who passed: one of these three. */
  condoContact: ref('contacts'),
  userContact: ref('user-contacts'),
  user: ref('users'),
  type: code(CONTACT_TYPES, { default: 'VISITOR' }),
  source: code(['OCCURRENCE', 'GATE'], { default: 'GATE' }),
  status: code(['APPROVED', 'CANCELED', 'PENDING'], { default: 'APPROVED' }),
  inDate: date(),
  outDate: date(),
  startDate: date(),
  endDate: date(),
  /** The liberation behind it. */
  occurrence: ref('occurrences'),
  /** None where somebody came for the condo itself. */
  residence: ref('residences'),
  condoVehicle: ref('vehicles'),
  approvedBy: ref('users'),
  approvedByName: text(),
  obs: text(),
  place: text({ fixed: true }),
};

/** One passage through the gate, in or out. */
export type Access = RecordOf<typeof fields>;
export const accesses = new Collection('accesses', fields, { index: ['condo'], readable: ofHousehold, followed: 'ACCESSES-CHANGED' });

const personOf = ({ condoContact, userContact, user }: Partial<Access>): string | undefined => condoContact ?? user ?? userContact;
const timeOf = ({ inDate, outDate }: Partial<Access>): string | undefined => outDate ?? inDate;

/** The last entry of everybody who is still inside. */
function inside(passages: Iterable<Access>): Access[] {
  const last = new Map<string | undefined, Access>();
  for (const one of passages) {
    const before = last.get(personOf(one));
    if (one.status === 'APPROVED' && (!before || timeOf(before)! < timeOf(one)!)) last.set(personOf(one), one);
  }
  return [...last.values()].filter(({ outDate }) => !outDate);
}

/** The gate writes down who came and went; people read what concerns their own units. */
export function serveAccesses(app: FastifyInstance): void {
  serve(app, {
    collection: accesses,
    paths: 'condos/:condo/accesses',
    feature: 'accessControl',
    rights: { list: MEMBERS, create: STAFF, update: STAFF, remove: MANAGERS },
    order: '-createdAt',
    check: (ctx, values, stored) => {
      // The app sends the place under another name than it reads it by.
      if (ctx.body['local']) values.place = ctx.text('local');
      const access = { ...stored, ...values };
      if (!personOf(access)) throw badRequest('An access needs a person');
      if (!timeOf(access)) throw badRequest('An access needs the time of an entry or an exit');
    },
    actions: {
      'GET activeAccesses': {
        rights: STAFF,
        run: (ctx) => {
          const { days = '', ...query } = ctx.query;
          if (typeof days !== 'string' || !/^\d{0,4}$/.test(days)) throw badRequest('"days" is no number of days');
          const since = days ? localNow().subtract(Number(days), 'day').toISOString() : '';
          return ctx.list(accesses, inside(accesses.by('condo', ctx.condo._id)), { where: ({ inDate = '' }) => inDate >= since, query });
        },
      },
    },
  });
}
