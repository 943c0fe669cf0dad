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
  // A corrected form may name another unit, which stands in the address. Anywhere else, the mark means another record.
  const { residence, ...place } = ctx.params;
  const markedBy = (text: string) => ({ mark: [ctx.user._id, ...Object.values(place), text].join('/') }) as never;
  const made = collection.one(markedBy(sent));
  if (made && (!residence || made['residence'] === residence)) return made;
  const tries = [sent, ...(typeof instead === 'string' ? instead.split(',') : [])];
  const former = tries
    .map((mark) => collection.one(markedBy(mark)))
    .find((record) => record && Date.now() - Date.parse(record.createdAt) < CORRECTING);
  const { _id } = former && correct?.(former) ? former : make();
  return collection.set(_id, markedBy(sent));
}
