import type { Context } from './context';
import type { Collection } from './store';

/**
 * Makes a record for a call, unless it has made one: an app that didn't get the answer sends the call again with the
 * same `?once=<mark>`. The mark is kept with the record, so the answer may also have got lost with the whole service.
 * Yields the record's id.
 */
export function once(ctx: Context, collection: Collection<any>, make: () => string): string {
  const { once: sent } = ctx.query;
  if (typeof sent !== 'string' || sent.length > 40) return make();
  // The same mark elsewhere is another call: its record may be one that the person has nothing to do with any more.
  const mark = `${ctx.user._id}${ctx.request.url.split('?')[0]}/${sent}/`;
  const made = collection.one({ mark });
  if (made) return made._id;
  const id = make();
  collection.set(id, { mark });
  return id;
}
