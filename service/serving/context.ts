import type { FastifyReply, FastifyRequest } from 'fastify';
import { badRequest, Failure, notFound, outdated, switchedOff, tooLong } from '../engine/failure';
import { castFields, type CheckRef, type Fields, idsIn, isObject, type Values } from '../engine/fields';
import { Guesses } from '../engine/guesses';
import { asList, parseQuery, type Query, search, wholeOnly } from '../engine/query';
import type { RecordOf, Row } from '../engine/store';
import { type Collection, collectionNamed, type Reader } from '../records/collection';
import { type Condo, condos, type Feature } from '../records/condos';
import { signedInAs, type User } from '../records/person';
import { has, MEMBERS, type Role, STAFF } from '../records/roles';
import { users } from '../records/users';
import { isReadable, knownOf, newBudget, present, presentAll, viewOf } from './present';

export interface ListOptions<R> {
  where?: (record: R) => boolean;
  order?: string;
  query?: Query;
  /** The list is open to everybody. Records that the person may not read show only what everybody may know of them. */
  open?: boolean;
}

/** Whether a record may stand in those of the condo: it is the condo's own, or everybody's; people belong to several. */
function isOf(condo: string, name: string, record: Row): boolean {
  if (name === 'users') return has(record as User, condo, ...MEMBERS, 'REQUESTER');
  const home = name === 'condos' ? record._id : (record as { condo?: string }).condo;
  return !home || home === condo;
}

/** One request: who asks, for which condo and record, with which query and body. */
export class Context implements Reader {
  readonly params: Record<string, string | undefined>;
  readonly query: Query;
  readonly base: string;
  readonly budget = newBudget();
  /** What becomes of a form that is sent: the record that it makes, when it was sent first, and whether what that made stays beside it. */
  readonly form: { made?: string; begun?: string; keepsFormer?: boolean } = {};

  constructor(
    readonly request: FastifyRequest,
    readonly reply: FastifyReply,
    private readonly person: User | undefined,
  ) {
    this.params = request.params as Record<string, string>;
    this.query = parseQuery(request.url);
    this.base = `${request.protocol}://${request.host}`;
  }

  /** A request as that person would send it, with these parameters in its path: whom would it be answered? */
  static asked(user: User, params: Record<string, string | undefined>): Context {
    return new Context({ params, url: '', headers: {} } as unknown as FastifyRequest, {} as FastifyReply, user);
  }

  /** The signed-in person, as they stand now. Absent only in public calls, which don't ask for it. */
  get user(): User {
    const user = users.get(this.person?._id);
    return user ? signedInAs(user) : this.person!;
  }

  /** The members of a JSON body; any other body counts as empty. */
  get body(): Record<string, unknown> {
    const { body } = this.request;
    return isObject(body) ? body : {};
  }

  /** The condo of the path. */
  get condo(): Condo {
    const condo = condos.get(this.params['condo']);
    if (!condo) throw notFound('Condo');
    return condo;
  }

  /** Whether the person has one of the roles in the condo of the path. */
  is(...roles: readonly Role[]): boolean {
    return has(this.user, this.params['condo'], ...roles);
  }

  /** Refuses what the condo has switched off. */
  needs(feature: Feature): void {
    if (this.condo.params?.[feature] === 'DISABLED') throw switchedOff();
  }

  /** Refuses a change when the record was changed after the `updatedAt` that the sender names. */
  needsUnchanged({ updatedAt = '' }: Row): void {
    if ((this.query['updatedAt'] ?? updatedAt) !== updatedAt) throw outdated();
  }

  /** A record that the path or the body names; one that the person may not see counts as missing. */
  find<F extends Fields>(collection: Collection<F>, id: unknown): RecordOf<F> {
    if (typeof id !== 'string') throw badRequest('An id is missing');
    const record = collection.get(id);
    const { condo } = this.params;
    if (!record || (condo && !isOf(condo, collection.name, record)) || !isReadable(collection, record, this)) throw notFound();
    return record;
  }

  /** Adds references to those that the query asks to fill in. */
  fill(paths: object[] = []): this {
    this.query['$populate'] = [...paths, ...asList(this.query['$populate'])];
    return this;
  }

  /** Answers the request's query over the records: the page, with the header "count". */
  list<F extends Fields>(
    collection: Collection<F>,
    records: Iterable<RecordOf<F>>,
    { where, order, query = this.query, open }: ListOptions<RecordOf<F>> = {},
  ): unknown {
    const visible = (record: RecordOf<F>): boolean => (!where || where(record)) && (open || isReadable(collection, record, this));
    const isPartlyKnown = collection.options.known !== undefined;
    const guesses = new Guesses();
    const { confides } = collection.options;
    const isStaff = this.is(...STAFF);
    const sealed = (!isStaff || confides) && {
      fields: wholeOnly(collection.fields, guesses),
      test: ({ _id }: Row) => !isStaff || !confides!(collection.get(_id)!, this.params['condo']!),
    };
    const { total, page } = isPartlyKnown
      ? search(collection, this.known(collection, records), query, ({ _id }) => visible(collection.get(_id)!), order, sealed)
      : search(collection, records, query, visible, order, sealed);
    guesses.charge(this.user._id);
    this.reply.header('count', total);
    // The app reads the number of people from a list, and every other number as it is.
    if (query['$count'] === 'true') return collection.name === 'users' ? [total] : total;
    return presentAll(collection, isPartlyKnown ? page.map(({ _id }) => collection.get(_id)!) : page, this, viewOf(query));
  }

  /** The records as the reader knows them, for filters and orders. */
  private *known<F extends Fields>(collection: Collection<F>, records: Iterable<RecordOf<F>>): Iterable<RecordOf<F>> {
    for (const record of records) yield knownOf(collection, record, this) as RecordOf<F>;
  }

  /** One record as the request's query wants it. */
  show(collection: Collection<any>, record: Row): Record<string, unknown> {
    return present(collection, record, this, viewOf(this.query));
  }

  /** What the body says of these fields, cast to their types; the rest of it is dropped. It names only records that the person may read, of this condo. */
  cast<F extends Fields>(fields: F, stored?: Row, body = this.body): Partial<Values<F>> {
    let kept: Set<unknown> | undefined;
    const { condo } = this.params;
    const checkRef: CheckRef = (to, id, path) => {
      const collection = collectionNamed(to)!;
      const record = collection.get(id);
      // References that the record holds already may stay, whoever changes the rest of it.
      if (record && (kept ??= new Set(idsIn({ kind: 'object', fields }, stored))).has(id)) return;
      const isHere = record && (!condo || isOf(condo, to, record));
      if (!isHere || !(collection.options.nameable?.(this, record) ?? isReadable(collection, record, this)))
        throw new Failure(400, `RECORD_GONE: "${path}" points to nothing`);
    };
    return castFields(fields, body, stored as Record<string, unknown> | undefined, checkRef) as Partial<Values<F>>;
  }

  /** A text that the body must hold. */
  text(name: string, max = 1000): string {
    const value = this.body[name];
    if (typeof value !== 'string' || value === '') throw badRequest(`"${name}" is missing`);
    if (value.length > max) throw tooLong(name, max);
    return value;
  }
}
