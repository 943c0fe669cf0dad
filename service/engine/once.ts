import type { Context } from './context';
import type { Collection } from './store';

/**
 * Makes a record for a call, unless it has made one: an app that didn't get the answer sends the call again with the
 * same `?once=<mark>`. The mark is kept with the record, so the answer may also have got lost with the whole service.
 * Whoever has changed the form meanwhile sends `&instead=<mark of the first try>`, whose record is to be changed too.
 * Yields the record's id.
 *
 * @param change yields whether the person may still change the record, and has
 */
export function once(ctx: Context, collection: Collection<any>, make: () => string, change?: (record: any) => boolean): string {
  const { once: sent, instead } = ctx.query;
  if (typeof sent !== 'string' || sent.length > 40) return make();
  // The same mark elsewhere is another call: its record may be one that the person has nothing to do with any more.
  const markOf = (text: string) => `${ctx.user._id}${ctx.request.url.split('?')[0]}/${text}/`;
  const made = collection.one({ mark: markOf(sent) });
  if (made) return made._id;
  const former = typeof instead === 'string' ? collection.one({ mark: markOf(instead) }) : undefined;
  const id = former && change?.(former) ? former._id : make();
  collection.set(id, { mark: markOf(sent) });
  return id;
}
