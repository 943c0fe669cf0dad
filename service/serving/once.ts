import { type Fields, ref, text } from '../engine/fields';
import { notFound } from '../engine/failure';
import { allTables, type RecordOf, type Row, Table } from '../engine/store';
import type { Collection } from '../records/collection';
import type { Context } from './context';

/** Milliseconds in which a form may correct its record. Later on, a booking could be moved without the fine for cancelling it. */
const CORRECTING = 3_600_000;
/** Milliseconds for which answers are kept: pages stand open for days. */
const KEPT = 7 * 24 * 3_600_000;
/** The most answers that are kept for one person, and the most characters of one. */
const MOST = 50;
const LONGEST = 20_000;

/** The most former tries that one form names. */
const MOST_TRIES = 20;

const isThere = (record: object | undefined): boolean => !!record && !('deleted' in record && record.deleted);

/** What the service has answered to changes that carry a mark. */
const answers = new Table(
  'answers',
  {
    sender: ref('users'),
    mark: text(),
    /** Its method and address. */
    call: text(),
    /** As JSON. */
    answer: text(),
    /** The record that the call has made. */
    made: text(),
    /** When its form was sent first. */
    begun: text(),
    /** The mark of a later try that counts in its place. */
    replacedBy: text(),
  },
  { unique: [{ fields: ['sender', 'mark'] }], index: ['sender'] },
);

const answerTo = ({ user }: Context, mark: unknown) => (typeof mark === 'string' ? answers.one({ sender: user._id, mark }) : undefined);

/** The marks of the tries before this one. */
const triesBefore = ({ query: { instead } }: Context): string[] =>
  typeof instead === 'string' ? instead.split(',').slice(-MOST_TRIES).filter(isMark) : [];

const isMark = (mark: unknown): mark is string => typeof mark === 'string' && mark.length > 0 && mark.length <= 40;

/** Also forgets the oldest ones. */
function keep(sender: string, answer: Omit<Parameters<typeof answers.insert>[0], 'sender'>): void {
  for (const { _id, createdAt } of answers.all()) {
    if (Date.now() - Date.parse(createdAt) < KEPT) break;
    answers.remove(_id);
  }
  const own = answers.idsBy('sender', sender);
  if (own.length >= MOST) answers.remove(own[0]!);
  answers.insert({ sender, ...answer });
}

/** Of whoever deletes their account. */
export function forgetAnswers(sender: string): void {
  for (const id of answers.idsBy('sender', sender)) answers.remove(id);
}

/**
 * Runs a change once for each `?once=<mark>`: an app that missed the answer sends the call again and gets it, even if it was
 * the service that stopped. A form that was changed meanwhile has a mark of its own, and names those of its tries before with
 * `&instead=<marks>`: whatever of them is still on its way undoes nothing when it arrives.
 */
export function once(ctx: Context, run: () => unknown): unknown {
  const { once: mark } = ctx.query;
  if (!isMark(mark)) return run();
  const { method, url } = ctx.request;
  const call = `${method} ${url.split('?')[0]}`;
  const former = triesBefore(ctx);
  const before = answerTo(ctx, mark);
  // A later try counts in its place, unless that was changed back since.
  const isLate = !!before?.replacedBy && !former.includes(before.replacedBy);
  // A corrected form may name another unit, which stands in the address.
  if (isLate || (before?.call === call && !before.replacedBy)) {
    // Somebody has deleted it before its maker heard of it.
    const { made, answer } = before!;
    if (made && ![...allTables()].some((table) => isThere(table.get(made)))) throw notFound();
    return JSON.parse(answer!);
  }
  const answer = run() ?? {};
  const { made, begun = new Date().toISOString(), keepsFormer } = ctx.form;
  const whole = JSON.stringify(answer);
  const kept = { call, begun, made, answer: whole.length > LONGEST ? JSON.stringify({ _id: made }) : whole };
  for (const one of keepsFormer ? [mark] : [...former, mark]) {
    const old = answerTo(ctx, one);
    if (old) answers.remove(old._id);
    keep(ctx.user._id, { ...kept, mark: one, replacedBy: one === mark ? undefined : mark });
  }
  return answer;
}

/** What a form's tries before this one have made, as long as it may correct that. */
export function madeBefore(ctx: Context): string[] {
  const { condo } = ctx.params;
  const tries = [ctx.query['once'], ...triesBefore(ctx)]
    .flatMap((mark) => answerTo(ctx, mark) ?? [])
    // Whoever founds a condo may do there what they may not do in others.
    .filter(({ call }) => !condo || call!.includes(`/${condo}`));
  const [begun] = tries.map((one) => one.begun!).sort();
  ctx.form.begun = begun;
  return begun && Date.now() - Date.parse(begun) < CORRECTING ? tries.flatMap(({ made }) => made ?? []) : [];
}

/**
 * The record that a form makes. Where a try before has made one, that is to be changed.
 *
 * @param correct changes that record, or takes it back and yields false: then another one is made
 */
export function madeBy<F extends Fields>(
  ctx: Context,
  collection: Collection<F>,
  make: () => Row,
  correct: (former: RecordOf<F>) => boolean,
): RecordOf<F> {
  // A corrected form may name another unit. In any other place the sender may have no say over the record.
  const isHere = (record: RecordOf<F>) => Object.entries(ctx.params).every(([name, id]) => name === 'residence' || record[name] === id);
  const former = madeBefore(ctx)
    .map((id) => collection.get(id))
    .find((record) => record && isHere(record));
  const made = former && correct(former) ? former : make();
  const keepsFormer = !!former && made._id !== former._id && !!collection.get(former._id);
  Object.assign(ctx.form, { made: made._id, keepsFormer });
  return collection.get(made._id)!;
}
