import { isDeepStrictEqual } from 'node:util';
import type { FastifyInstance, FastifyReply, FastifyRequest, HTTPMethods } from 'fastify';
import type { ServerResponse } from 'node:http';
import { spend } from '../engine/allowance';
import { lasting } from '../engine/disk';
import { badRequest, closed, Failure, forbidden, leftUnit, notFound } from '../engine/failure';
import { checkNeeded, type Fields, isObject, type Values } from '../engine/fields';
import { Lines } from '../engine/lines';
import { inTurn, patience } from '../engine/patience';
import type { RecordOf } from '../engine/store';
import { type Collection, collectionNamed } from '../records/collection';
import type { Feature } from '../records/condos';
import { wrote } from '../records/residences';
import { MANAGERS } from '../records/roles';
import { enter } from '../records/users';
import { signedIn } from './accounts';
import { Context } from './context';
import { forget } from './notify';
import { madeBy, once } from './once';
import { reveal, showTo, viewOf } from './present';
import { isAllowed, postOf, type Rights, speaksFor } from './rights';

export interface Action<R> {
  /** Who may do it; `public` needs no signing in. */
  rights: Rights<R> | 'public';
  /** Whether the record has ended: who may not change it any more hears that this is why. */
  isClosed?: (record: R) => boolean;
  /** Whoever has written much on that day can do it all the same. */
  urgent?: boolean;
  /** The app sends it by itself while people read: whoever only does that doesn't take part in the condo yet. */
  isReading?: boolean;
  /** Slow work (hashing, files) that comes before any change. */
  before?: (ctx: Context, record: R) => Promise<unknown>;
  /** All its changes are kept, or none when it throws. Its result is the answer. */
  run: (ctx: Context, record: R, prepared: any) => unknown;
}

export interface Resource<F extends Fields> {
  collection: Collection<F>;
  /** One path or several ways to the same records. A parameter named like a field is a condition on it, and its value for new records. */
  paths: string | string[];
  /** Who may do what; a verb that isn't named doesn't exist. */
  rights: {
    list?: Rights<RecordOf<F>>;
    read?: Rights<RecordOf<F>>;
    create?: Rights<undefined>;
    update?: Rights<RecordOf<F>>;
    remove?: Rights<RecordOf<F>>;
  };
  /** The condo's switch: while it's off, every call but GET is refused. */
  feature?: Feature;
  /** Whether a record has ended, so that its rights may have, too: refusals say so. */
  isClosed?: (record: RecordOf<F>) => boolean;
  /** Which records the paths lead to, where the parameters don't tell. */
  within?: (ctx: Context) => (record: RecordOf<F>) => boolean;
  /** The records to look through for a list, where an index knows them. */
  from?: (ctx: Context) => Iterable<RecordOf<F>>;
  /** References that answers fill in without being asked, written as in `$populate`. */
  fill?: object[];
  /** The order of a list whose query names none. */
  order?: string;
  /** Checks a body already cast to the fields' types, and adds what the service works out. */
  check?: (ctx: Context, values: Partial<Values<F>>, record: RecordOf<F> | undefined) => void;
  created?: (ctx: Context, record: RecordOf<F>) => void;
  updated?: (ctx: Context, record: RecordOf<F>, before: RecordOf<F>) => void;
  /**
   * Asked before a form that is corrected after its answer got lost changes the record which it has made. `false` makes
   * another one, where that record must stay, or was one of several that had to go.
   */
  correcting?: (ctx: Context, record: RecordOf<F>) => boolean;
  /**
   * Where people can't change what they have made, such a form makes another record.
   * Tells whether the first gives way to it: not once others build on it, and one that somebody has changed never does.
   */
  givesWay?: (record: RecordOf<F>) => boolean;
  /** Runs while the record still stands. */
  removing?: (ctx: Context, record: RecordOf<F>) => void;
  /** A deleted record is only marked, because others still point to it. */
  keepRemoved?: boolean;
  /** Masked fields that GET `:id/lgpd/<field>` shows in clear. */
  reveal?: { fields: string[]; rights: Rights<RecordOf<F>> };
  /** Further calls below the path, such as `'PUT :id/like'`, which gets the record, or `'POST'`. */
  actions?: Record<string, Action<RecordOf<F>>>;
}

const MOST_AT_ONCE = 5000;
/** Bytes of a body that anybody may send: an address and a password. */
const LARGEST_OF_STRANGERS = 10_000;

/** Answers that are being read. They wait in memory until then. */
const answers = new Lines<ServerResponse>(30, (answer) => void answer.destroy());

/** What a call takes of its sender's allowance. */
const costOf = (body: unknown): number => (Array.isArray(body) ? body.length : 1) + JSON.stringify(body ?? '').length / 1000;

/**
 * A call of its own, below the base of its version. Each call goes the same way: who asks, for which condo and which
 * record (`find`), whether they may, then `run` as one step.
 */
export function route(
  app: FastifyInstance,
  method: string,
  url: string,
  { rights, isClosed, urgent, isReading = method === 'GET', before, run }: Action<any>,
  find: (ctx: Context) => unknown = () => undefined,
): void {
  app.route({
    method: method as HTTPMethods,
    url: `/${url}`,
    ...(rights === 'public' && { bodyLimit: LARGEST_OF_STRANGERS }),
    handler: async (request: FastifyRequest, reply: FastifyReply) => {
      const ctx = new Context(request, reply, rights === 'public' ? undefined : await signedIn(request.headers.authorization));
      // People who haven't signed in count by their address.
      const sender = rights === 'public' ? request.ip : ctx.user._id;
      // Many people may share it: who wears out one of these calls leaves them the others.
      if (rights === 'public') spend(`${sender} ${method} ${url}`, 'records', costOf(request.body));
      else if (method !== 'GET') spend(sender, urgent ? 'urgent' : 'records', costOf(request.body));
      if (rights !== 'public') {
        answers.add(sender, reply.raw);
        reply.raw.once('close', () => answers.remove(sender, reply.raw));
      }
      const allowedRecord = (): unknown => {
        if (ctx.params['condo']) void ctx.condo; // throws for an unknown one
        const record = find(ctx);
        if (rights !== 'public' && !isAllowed(ctx, rights, record)) {
          if (record && isClosed?.(record)) throw closed();
          throw speaksFor(ctx, ctx.params['residence']) ? forbidden() : leftUnit();
        }
        return record;
      };
      const prepared = before && (await before(ctx, allowedRecord()));
      // The record is read again: the slow work may have taken long enough for a change.
      const step = (): unknown => {
        const answer = run(ctx, allowedRecord(), prepared);
        if (rights !== 'public' && !isReading) enter(ctx.params['condo'], ctx.user);
        return answer;
      };
      const isOnce = rights !== 'public' && method !== 'GET';
      return (await inTurn(sender, () => lasting(isOnce ? () => once(ctx, step) : step))) ?? {};
    },
  });
}

/** Offers the records of a collection over REST. */
export function serve<F extends Fields>(app: FastifyInstance, resource: Resource<F>): void {
  for (const path of [resource.paths].flat()) serveAt(app, path, resource);
}

function serveAt<F extends Fields>(app: FastifyInstance, path: string, resource: Resource<F>): void {
  type R = RecordOf<F>;
  const { collection, rights, feature, isClosed, keepRemoved } = resource;

  /** The fields that the path names, such as "condo" in `condos/:condo/pets`. */
  const scope = [...path.matchAll(/:(\w+)/g)].map(([, name]) => name!).filter((name) => name in collection.fields);

  const isInScope = (ctx: Context): ((record: R) => boolean) => {
    const within = resource.within?.(ctx);
    return (record) => scope.every((name) => record[name] === ctx.params[name]) && (!within || within(record));
  };

  /** The values of those fields. What the path names must exist, and in this condo. */
  const valuesOfPath = (ctx: Context): Partial<Values<F>> =>
    Object.fromEntries(
      scope.map((name) => [name, ctx.find(collectionNamed(collection.fields[name]!.to!)!, ctx.params[name])._id]),
    ) as Partial<Values<F>>;

  /** Casts and checks a body. What the path says holds, and no resident moves a record to the unit of others. */
  const valuesFor = (ctx: Context, body: Record<string, unknown>, record: R | undefined): Partial<Values<F>> => {
    const ofPath = valuesOfPath(ctx);
    const values = { ...ctx.cast(collection.fields, record, body), ...ofPath };
    resource.check?.(ctx, values, record);
    checkNeeded(collection.fields, { ...record, ...values });
    const isUnit = collection.fields['residence']?.to === 'residences' && !scope.includes('residence');
    if (isUnit && 'residence' in values) {
      const { residence } = values as { residence?: string };
      // A record may begin without a unit, but only those who work for the condo take away the one it has.
      if (residence !== record?.['residence'] && !speaksFor(ctx, residence ?? (record && ''))) throw leftUnit();
    }
    return { ...values, ...ofPath };
  };

  const find = (ctx: Context): R => {
    const record = ctx.find(collection, ctx.params['id']);
    if (!isInScope(ctx)(record)) throw notFound();
    return record;
  };

  /** Adds a call below the path; one that starts with ":id" gets the record. */
  const on = (method: string, below: string, action: Action<any>): void => {
    const run: Action<any>['run'] = (ctx, record, prepared) => {
      valuesOfPath(ctx); // throws where the path leads nowhere
      return action.run(ctx, record, prepared);
    };
    route(app, method, below ? `${path}/${below}` : path, { isClosed, ...action, run }, (ctx) => {
      if (feature && method !== 'GET') ctx.needs(feature);
      return below.startsWith(':id') ? find(ctx) : undefined;
    });
  };

  for (const [call, action] of Object.entries(resource.actions ?? {})) {
    const [method, below = ''] = call.split(' ') as [string, string?];
    on(method, below, action);
  }

  if (rights.list) {
    const indexed = scope.find((name) => collection.options.index?.includes(name));
    const from =
      resource.from ?? ((ctx: Context): Iterable<R> => (indexed ? collection.by(indexed, ctx.params[indexed]) : collection.all()));
    on('GET', '', {
      rights: rights.list,
      run: (ctx) => {
        ctx.fill(resource.fill);
        return ctx.list(collection, from(ctx), { where: isInScope(ctx), order: resource.order });
      },
    });
  }

  const read = rights.read ?? rights.list;
  if (read) {
    on('GET', ':id', { rights: read, run: (ctx, record: R) => ctx.fill(resource.fill).show(collection, record) });
    showTo(collection, path, ({ user }, row) => {
      const record = row as R;
      const ctx = Context.asked(user, Object.fromEntries(scope.map((name) => [name, record[name] as string])));
      try {
        return isAllowed(ctx, read, record) && isInScope(ctx)(record);
      } catch (error) {
        if (error instanceof Failure) return false; // the way there is closed to them
        throw error;
      }
    });
  }

  const change = (ctx: Context, record: R, values = valuesFor(ctx, ctx.body, record)): void => {
    const after = collection.set(record._id, {
      ...values,
      updatedBy: ctx.user._id,
      updatedAt: new Date().toISOString(),
    });
    resource.updated?.(ctx, after, record);
  };

  const remove = (ctx: Context, record: R): void => {
    resource.removing?.(ctx, record);
    if (keepRemoved) collection.set(record._id, { deleted: true } as unknown as Partial<Values<F>>);
    else collection.remove(record._id);
    void forget(record._id);
  };

  if (rights.create) {
    const create = (ctx: Context, body: Record<string, unknown>): R => {
      const record = collection.insert({ ...valuesFor(ctx, body, undefined), createdBy: ctx.user._id, createdAs: postOf(ctx) });
      resource.created?.(ctx, record);
      return collection.get(record._id)!;
    };
    on('POST', '', {
      rights: rights.create,
      run: (ctx) => {
        const { body } = ctx.request;
        if (!Array.isArray(body)) {
          const correct = (former: R): boolean => {
            if (isClosed?.(former) || (keepRemoved && former['deleted'])) return false;
            // It may have been filed under a unit that the person has left since, or in a post that has ended.
            if (!speaksFor(ctx, former['residence'] as string | undefined) || !wrote(ctx.user, former)) return false;
            if (resource.correcting?.(ctx, former) === false) return false;
            if (rights.update && isAllowed(ctx, rights.update, former)) {
              const values = valuesFor(ctx, ctx.body, former);
              // Some things can't be changed, such as the day of a booking: that takes another record.
              const sent = Object.entries(ctx.cast(collection.fields));
              if (sent.every(([name, value]) => name in values || isDeepStrictEqual(value, former[name]))) {
                change(ctx, former, values);
                return true;
              }
            }
            if (!former.updatedAt && resource.givesWay?.(former)) remove(ctx, former);
            return false;
          };
          const made = madeBy(ctx, collection, () => create(ctx, ctx.body), correct);
          return ctx.show(collection, made);
        }
        // Each record may be told to the whole condo.
        if (!ctx.is(...MANAGERS)) throw forbidden('Only managers send many records at once');
        if (body.length > MOST_AT_ONCE) throw badRequest(`At most ${MOST_AT_ONCE} records can be sent at once`);
        // Large condos register all their units at once.
        const mayGoOn = patience(3000);
        return body.map((one) => {
          mayGoOn();
          return ctx.show(collection, create(ctx, isObject(one) ? one : {}));
        });
      },
    });
  }

  if (rights.update) {
    on('PUT', ':id', {
      rights: rights.update,
      run: (ctx, record: R) => {
        if (keepRemoved && record['deleted']) throw notFound();
        ctx.needsUnchanged(record);
        change(ctx, record);
        return ctx.show(collection, collection.get(record._id)!);
      },
    });
  }

  if (rights.remove) {
    on('DELETE', ':id', {
      rights: rights.remove,
      run: remove,
    });
  }

  if (resource.reveal) {
    const { fields, rights: who } = resource.reveal;
    on('GET', `:id/lgpd/:field(${fields.join('|')})`, {
      rights: who,
      run: (ctx, record: R) => reveal(collection, record, ctx.params['field']!, ctx, viewOf(ctx.query)),
    });
  }
}
