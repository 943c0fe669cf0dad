import { type Fields, ref, text } from '../engine/fields';
import { type RecordOf, type Row, Table } from '../engine/store';
import type { Collection } from '../records/collection';
import type { Context } from './context';

/** Milliseconds in which a form may correct its record. Later on, a booking could be moved without the fine for cancelling it. */
const CORRECTING = 3_600_000;
/** Milliseconds for which answers are kept: pages stand open for days. */
const KEPT = 7 * 24 * 3_600_000;
/** The most answers that are kept for one person, and the most characters of one. */
const MOST = 50;
const LONGEST = 20_000;

/** What the service has answered to changes that carry a mark. */
const answers = new Table(
  'answers',
  {
    sender: ref('users'),
    mark: text(),
    /** Its method and address. */
    call: text(),
    /** When the form was sent first. */
    begun: text(),
    /** As JSON. */
    answer: text(),
    /** The record that the call has made. */
    made: text(),
  },
  { unique: [{ fields: ['sender', 'mark'] }], index: ['sender'] },
);

const answerTo = ({ user }: Context, mark: unknown) => (typeof mark === 'string' ? answers.one({ sender: user._id, mark }) : undefined);

/** Also forgets the oldest ones. */
function keep(ctx: Context, mark: string, call: string, answer: unknown): void {
  const sender = ctx.user._id;
  for (const { _id, createdAt } of answers.all()) {
    if (Date.now() - Date.parse(createdAt) < KEPT) break;
    answers.remove(_id);
  }
  const own = answers.idsBy('sender', sender);
  if (own.length >= MOST) answers.remove(own[0]!);
  const { made, begun = new Date().toISOString() } = ctx;
  const whole = JSON.stringify(answer);
  answers.insert({ sender, mark, call, begun, answer: whole.length > LONGEST ? JSON.stringify({ _id: made }) : whole, made });
}

/** Of whoever deletes their account. */
export function forgetAnswers(sender: string): void {
  for (const id of answers.idsBy('sender', sender)) answers.remove(id);
}

/**
 * Runs a change once for each `?once=<mark>`: an app that missed the answer sends the call again and gets it, even if it was
 * the service that stopped.
 */
export function once(ctx: Context, run: () => unknown): unknown {
  const mark = ctx.query['once'];
  if (typeof mark !== 'string' || mark.length > 40) return run();
  const before = answerTo(ctx, mark);
  const { method, url } = ctx.request;
  const call = `${method} ${url.split('?')[0]}`;
  // A corrected form may name another unit, which stands in the address.
  if (before?.call === call) return JSON.parse(before.answer!);
  const answer = run() ?? {};
  if (before) answers.remove(before._id);
  keep(ctx, mark, call, answer);
  return answer;
}

/**
 * The record that a form makes. Whoever has changed the form after an answer got lost sends it with
 * `&instead=<marks of the tries before>`, whose record is to be changed too.
 *
 * @param correct changes the record of the first try, or takes it back and yields false: then another one is made
 */
export function madeBy<F extends Fields>(
  ctx: Context,
  collection: Collection<F>,
  make: () => Row,
  correct: (former: RecordOf<F>) => boolean,
): RecordOf<F> {
  const { once: mark, instead } = ctx.query;
  // A corrected form may name another unit. In any other place, such as a condo that the sender has founded, it has no say over the record.
  const isHere = (record: RecordOf<F>) => Object.entries(ctx.params).every(([name, id]) => name === 'residence' || record[name] === id);
  const tries = [mark, ...(typeof instead === 'string' ? instead.split(',') : [])].flatMap((one) => answerTo(ctx, one) ?? []);
  const [first] = tries.map(({ begun }) => begun!).sort();
  const former = tries
    .filter(() => Date.now() - Date.parse(first!) < CORRECTING)
    .map(({ made }) => collection.get(made))
    .find((record) => record && isHere(record));
  if (former) ctx.begun = first;
  ctx.made = (former && correct(former) ? former : make())._id;
  // What the first try has made stands no more: sent again, it's a correction as well.
  if (former && (former._id === ctx.made || !collection.get(former._id))) for (const { _id } of tries) answers.remove(_id);
  return collection.get(ctx.made)!;
}
