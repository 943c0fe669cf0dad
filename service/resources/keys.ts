import type { FastifyInstance } from 'fastify';
import { badRequest, Failure } from '../engine/failure';
import { code, date, flag, ref, text } from '../engine/fields';
import type { RecordOf, Row } from '../engine/store';
import { Collection, type Reader } from '../records/collection';
import { residences } from '../records/residences';
import { has, MANAGERS, STAFF } from '../records/roles';
import type { Context } from '../serving/context';
import { serve } from '../serving/resource';

const readable = ({ user }: Reader, { condo }: { condo?: string }): boolean => has(user, condo, ...STAFF);

/** The panel of keys at the gate. */
export const keys = new Collection(
  'keys',
  {
    condo: ref('condos', { fixed: true }),
    name: text(),
    code: text(),
    gate: flag(),
    status: code(['AVAILABLE', 'UNAVAILABLE'], { default: 'AVAILABLE', fixed: true }),
    /** Who has it, on behalf of which unit, since when. */
    person: text({ fixed: true }),
    residence: ref('residences', { fixed: true }),
    borrowDate: date({ fixed: true }),
  },
  { index: ['condo'], readable, followed: 'KEYS-CHANGED' },
);

/** Every time that a key was taken or brought back. Nothing removes what stands here, and only its writer's second try changes it. */
const keyMovements = new Collection(
  'key-movements',
  {
    condo: ref('condos'),
    condoKey: ref('keys'),
    type: code(['OUT', 'IN']),
    person: text(),
    /** As the unit was called then. */
    residence: text(),
    obs: text(),
  },
  { index: ['condoKey'], readable },
);

type Key = RecordOf<typeof keys.fields>;
/** Who wrote it down, and when, if not now. */
type Entry = Pick<Row, 'createdBy'> & Partial<Row>;

export function lend(key: Key, { person, residence, obs }: { person: string; residence?: string; obs?: string }, entry: Entry): Key {
  const { createdAt } = keyMovements.insert({
    ...entry,
    condo: key.condo,
    condoKey: key._id,
    type: 'OUT',
    person,
    residence: residences.get(residence)?.identification,
    obs,
  });
  return keys.set(key._id, { status: 'UNAVAILABLE', person, residence, borrowDate: createdAt });
}

export function takeBack({ _id, condo, ...key }: Key, obs: string | undefined, entry: Entry): void {
  // A key may have been lent before there was this list.
  const asNow = { person: key.person, residence: residences.get(key.residence)?.identification };
  const { person, residence } = keyMovements.by('condoKey', _id).at(-1) ?? asNow;
  keyMovements.insert({ ...entry, condo, condoKey: _id, type: 'IN', person, residence, obs });
  keys.set(_id, { status: 'AVAILABLE', person: undefined, residence: undefined, borrowDate: undefined });
}

/** The last entry of a key, where its writer sends it again: the first answer got lost, and a note may have been added since. */
function sentBefore(ctx: Context, key: Key, type: 'OUT' | 'IN') {
  const last = keyMovements.by('condoKey', key._id).at(-1);
  return last?.type === type && last.createdBy === ctx.user._id ? last : undefined;
}

export function serveKeys(app: FastifyInstance): void {
  serve(app, {
    collection: keys,
    paths: 'condos/:condo/keys',
    feature: 'keys',
    rights: { list: STAFF, create: MANAGERS, update: MANAGERS, remove: MANAGERS },
    fill: [{ path: 'residence', select: 'identification' }],
    check: (_ctx, values, key) => {
      if (!{ ...key, ...values }.name) throw badRequest('A key needs a name');
    },
    actions: {
      'PUT :id/borrow': {
        rights: STAFF,
        run: (ctx, key) => {
          const loan = { ...ctx.cast({ residence: ref('residences'), obs: text() }), person: ctx.text('person') };
          if (key.status !== 'AVAILABLE') {
            const sent = sentBefore(ctx, key, 'OUT');
            // Two people at the gate may take it off the panel at the same moment.
            if (sent?.person !== loan.person) throw new Failure(409, 'The key is lent already');
            keyMovements.set(sent._id, { residence: residences.get(loan.residence)?.identification, obs: loan.obs });
            return ctx.show(keys, keys.set(key._id, { residence: loan.residence }));
          }
          return ctx.show(keys, lend(key, loan, { createdBy: ctx.user._id }));
        },
      },
      'PUT :id/return': {
        rights: STAFF,
        run: (ctx, key) => {
          const { obs } = ctx.cast({ obs: text() });
          // A form that stood open is about the loan that it was opened for, not about that of the next person.
          const { borrowDate } = ctx.query;
          if (key.status === 'UNAVAILABLE' && (borrowDate ?? key.borrowDate) === key.borrowDate) {
            takeBack(key, obs, { createdBy: ctx.user._id });
            return;
          }
          const sent = sentBefore(ctx, key, 'IN');
          const ended = keyMovements.by('condoKey', key._id).at(-2);
          if (!sent || !obs || borrowDate !== ended?.createdAt) throw new Failure(409, 'The key is back already');
          keyMovements.set(sent._id, { obs });
        },
      },
    },
  });

  serve(app, {
    collection: keyMovements,
    paths: 'condos/:condo/keys/:condoKey/history',
    rights: { list: STAFF },
    order: '-createdAt',
  });
}
