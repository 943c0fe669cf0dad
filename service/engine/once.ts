import type { Context } from './context';
import type { Fields } from './fields';
import type { Collection, RecordOf, Row } from './store';

/** Milliseconds in which a form may correct its record. Later on, a booking could be moved without the fine for cancelling it. */
const CORRECTING = 3_600_000;

/**
 * The record that a call makes, or has made: an app that didn't get the answer sends the call again with the same
 * `?once=<mark>`. The mark is kept with the record, so the answer may also have got lost with the whole service.
 * Whoever has changed the form meanwhile sends `&instead=<marks of the tries before>`, whose record is to be changed too.
 *
 * @param correct changes the record of the first try, or takes it back and yields false: then another one is made
 */
export function once<F extends Fields>(
  ctx: Context,
  collection: Collection<F>,
  make: () => Row,
  correct?: (former: RecordOf<F>) => boolean,
): RecordOf<F> {
  const { once: sent, instead } = ctx.query;
  if (typeof sent !== 'string' || sent.length > 40) return collection.get(make()._id)!;
  // The mark counts for the same call alone: another one may be about a record that the person has nothing to do with any more.
  const markedBy = (text: string) => ({ mark: `${ctx.user._id}${ctx.request.url.split('?')[0]}/${text}/` }) as never;
  const made = collection.one(markedBy(sent));
  if (made) return made;
  const tries = typeof instead === 'string' ? instead.split(',') : [];
  const former = tries
    .map((mark) => collection.one(markedBy(mark)))
    .find((record) => record && Date.now() - Date.parse(record.createdAt) < CORRECTING);
  const { _id } = former && correct?.(former) ? former : make();
  return collection.set(_id, markedBy(sent));
}
