import type { FastifyInstance } from 'fastify';
import { localNow } from '../engine/days';
import { badRequest, forbidden, leftUnit, tooLong } from '../engine/failure';
import { cleanHtml } from '../engine/html';
import { including, without } from '../engine/lists';
import { newId } from '../engine/store';
import { fullName } from '../engine/text';
import { comments } from '../records/comments';
import { condos, wordsOf } from '../records/condos';
import { contacts } from '../records/contacts';
import { type Occurrence, occurrences } from '../records/occurrences';
import { inhabitantsOf, peopleIn, residences } from '../records/residences';
import { MANAGERS, MEMBERS, RESIDENTS, STAFF } from '../records/roles';
import { userContacts } from '../records/user-contacts';
import { peopleOf, users } from '../records/users';
import type { Context } from '../serving/context';
import { forget, notify, readersOf, reword } from '../serving/notify';
import { serve } from '../serving/resource';
import { speaksFor } from '../serving/rights';
import { accesses } from './accesses';
import { checkLiberation } from './liberations';
import { checkSwitch, may, mayAddress, mayCreate, mayUpdate } from './occurrence-rights';
import { vote } from './polls';

/** Characters of a description. Notices may be longer, because only managers write them. */
const LONGEST_REPORT = 10_000;

/** Numbers of a month count up from one, for each condo. */
function nextProtocol({ condo }: Context): Partial<Occurrence> {
  const now = localNow(condo.timeZone);
  const month = now.format('YYYY-MM');
  const sequence = condo.protocol?.month === month ? condo.protocol.sequence + 1 : 1;
  condos.set(condo._id, { protocol: { month, sequence } });
  return { protocolYear: now.year(), protocolMonth: now.month() + 1, protocolSeq: sequence };
}

const HEADINGS: Record<string, string> = {
  ADVICE: 'Novo aviso',
  VOTING: 'Nova enquete',
  PRIVATE: 'Nova ocorrência',
  PUBLIC: 'Nova ocorrência',
  DELIVERY: 'Nova encomenda',
  ACCESS: 'Nova liberação de acesso',
  NOISE: 'Aviso da portaria',
  OTHER: 'Aviso da portaria',
};

/** Those whom a record concerns: everybody who sees it; for the gate's own, the other side of the counter. */
export function concerned(one: Occurrence): string[] {
  const condo = one.condo!;
  if (one.type === 'GATE') {
    if (one.residence || one.subType === 'ACCESS') return peopleOf(condo, ...STAFF);
    return (one.viewers?.residences ?? []).flatMap(inhabitantsOf);
  }
  if (one.type === 'PRIVATE') {
    const { users: people = [], residences: units = [] } = one.viewers ?? {};
    return readersOf(occurrences, one, [...peopleOf(condo, ...MANAGERS), one.createdBy, ...people, ...units.flatMap(peopleIn)]);
  }
  // Those who only work there have no page for polls.
  return one.type === 'VOTING' ? peopleOf(condo, ...RESIDENTS) : peopleOf(condo, ...MEMBERS);
}

const kindOf = ({ type, subType }: Occurrence): string => (type === 'GATE' ? subType : type) ?? '';

/** What a notification says of it. Notices of the gate have no page of their own for the unit: there it says it all. */
function summaryOf(one: Occurrence): string {
  const { title = '', description = '' } = one;
  const kind = kindOf(one);
  if (kind === 'NOISE' || kind === 'OTHER') return [title, description].filter(Boolean).join(': ');
  if (kind !== 'ACCESS') return title || description;
  const host = [fullName(users.get(one.createdBy)), residences.get(one.residence)?.identification].filter(Boolean).join(', ');
  const guests = [...one.condoContacts.map((id) => contacts.get(id)), ...one.userContacts.map((id) => userContacts.get(id))].map(fullName);
  const others = guests.length > 1 ? ` e mais ${guests.length - 1}` : '';
  return `${host}: ${guests[0] || description || title}${others}`;
}

function announce(ctx: Context, one: Occurrence, people = concerned(one)): void {
  const kind = kindOf(one);
  notify('OCCURRENCE-NEW', ctx.condo._id, people, {
    heading: HEADINGS[kind] ?? `Novidade no(a) ${wordsOf(ctx.condo).place}`,
    message: summaryOf(one),
    subType: kind === 'DELIVERY' || kind === 'ACCESS' ? `NEW-${kind}-OCCURRENCE` : undefined,
    occurrence: one._id,
    createdBy: ctx.user._id,
  });
}

export function serveOccurrences(app: FastifyInstance): void {
  serve(app, {
    collection: occurrences,
    paths: 'condos/:condo/occurrences',
    rights: { list: MEMBERS, create: MEMBERS, update: [mayUpdate], remove: [(ctx, one) => may(ctx, 'remove', one)] },
    isClosed: ({ status }) => status === 'CLOSED' || status === 'CANCELED',
    order: '-createdAt',
    check: (ctx, values, stored) => {
      if (stored) {
        // The kind stays; only closing and cancelling move the status.
        delete values.type;
        delete values.subType;
        if (values.status !== 'CLOSED' && values.status !== 'CANCELED') delete values.status;
      } else {
        if (!values.type) throw badRequest('"type" is missing');
        if (!speaksFor(ctx, values.residence, STAFF)) throw leftUnit();
        if (!mayCreate(ctx, values)) throw forbidden();
        values.status = 'OPENED';
        // Whoever reads "ACCESS" there relies on what was checked of a visit.
        if (values.type !== 'GATE') delete values.subType;
        if (values.votes) values.votes = values.votes.map(({ text }) => ({ _id: newId(), text, residences: [], users: [] }));
        Object.assign(values, nextProtocol(ctx));
      }
      const { type, subType } = { ...stored, ...values };
      if (!stored || !values.status) checkSwitch(ctx, { type, subType });
      // Long texts of many residents would hold up every search.
      for (const name of ['description', 'descriptionHtml'] as const)
        if (type !== 'ADVICE' && (values[name]?.length ?? 0) > LONGEST_REPORT) throw tooLong(name, LONGEST_REPORT);
      if (values.descriptionHtml) values.descriptionHtml = cleanHtml(values.descriptionHtml);
      if ((type === 'PRIVATE' || type === 'GATE') && !mayAddress(ctx, { ...values, type, subType }, stored)) throw forbidden();
      // A notice whose plain text alone was sent must not keep showing the old formatted one.
      if ('description' in values && !('descriptionHtml' in values)) values.descriptionHtml = undefined;
      if (type === 'GATE' && subType === 'ACCESS') checkLiberation(ctx, values, stored);
    },
    // A poll never changes, nor does a visit that has begun, or the kind of a notice. But nobody has answered this one yet.
    givesWay: ({ _id, condo, type, votes }) =>
      (type === 'VOTING' || type === 'GATE') &&
      !comments.idsBy('occurrence', _id).length &&
      !accesses.by('condo', condo).some(({ occurrence }) => occurrence === _id) &&
      votes.every((one) => !one.users?.length && !one.residences?.length),
    created: announce,
    updated: (ctx, one, before) => {
      // Nobody has to look for what has ended: the lists of the gate show what is open.
      if (one.type === 'GATE' && one.status !== 'OPENED' && before.status === 'OPENED') void forget(one._id);
      if (summaryOf(one) !== summaryOf(before)) void reword('OCCURRENCE-NEW', one._id, summaryOf(one));
      // What had been addressed to the wrong unit is news for the right one, and nobody comes down for it from the other.
      if (!(one.type === 'PRIVATE' || (one.type === 'GATE' && !one.residence)) || one.status !== 'OPENED') return;
      const [told, present] = [concerned(before), concerned(one)];
      const former = told.filter((id) => !present.includes(id));
      void forget(one._id, ({ user }) => former.includes(user!));
      const others = present.filter((id) => !told.includes(id));
      if (others.length) announce(ctx, one, others);
    },
    removing: (ctx, one) => {
      comments.by('occurrence', one._id).forEach((comment) => comments.remove(comment._id));
    },
    actions: {
      'PUT :id/like': {
        rights: MEMBERS,
        run: (ctx, one) => {
          const { _id, firstName, lastName } = ctx.user;
          checkSwitch(ctx, one);
          if (one.likers.includes(_id)) return;
          occurrences.set(one._id, { likers: including(one.likers, _id) });
          notify('OCCURRENCE-LIKE', ctx.condo._id, one.createdBy ? [one.createdBy] : [], {
            heading: 'Nova curtida',
            message: `${fullName(ctx.user)} curtiu "${one.title ?? ''}"`,
            occurrence: one._id,
            occurrenceLiker: { _id, firstName, lastName },
            createdBy: _id,
          });
        },
      },
      'DELETE :id/like': {
        rights: MEMBERS,
        run: ({ user }, { _id, likers }) => void occurrences.set(_id, { likers: without(likers, user._id) }),
      },
      'PUT :id/votes/:choice/vote': { rights: MEMBERS, run: vote },
    },
  });
}
