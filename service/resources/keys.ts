import type { FastifyInstance } from 'fastify';
import { badRequest, Failure } from '../engine/failure';
import { code, date, flag, ref, text } from '../engine/fields';
import { serve } from '../engine/resource';
import { has, MANAGERS, STAFF } from '../engine/rights';
import { Collection, type Reader, type RecordOf, type Row } from '../engine/store';
import { residences } from '../records/residences';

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

/** Every time that a key was taken or brought back. Nothing changes or removes what stands here. */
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
          // Two people at the gate may take it off the panel at the same moment.
          if (key.status !== 'AVAILABLE') throw new Failure(409, 'The key is lent already');
          return ctx.show(keys, lend(key, loan, { createdBy: ctx.user._id }));
        },
      },
      'PUT :id/return': {
        rights: STAFF,
        run: (ctx, key) => {
          const { obs } = ctx.cast({ obs: text() });
          // A form that stood open is about the loan that it was opened for, not about that of the next person.
          const isSameLoan = (ctx.query['borrowDate'] ?? key.borrowDate) === key.borrowDate;
          if (key.status !== 'UNAVAILABLE' || !isSameLoan) throw new Failure(409, 'The key is back already');
          takeBack(key, obs, { createdBy: ctx.user._id });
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
