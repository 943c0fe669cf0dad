import type { Context } from './context';
import type { Collection } from './store';

const MOST = 10_000;

/** The records made by calls with a mark, the newest last. */
const made = new Map<string, string>();

/**
 * Makes a record for a call, unless it has made one: an app that didn't get the answer sends the call again with the
 * same `?once=<mark>`. Yields the record's id.
 */
export function once(ctx: Context, collection: Collection<any>, make: () => string): string {
  const { once: mark } = ctx.query;
  if (typeof mark !== 'string' || mark.length > 40) return make();
  const key = [ctx.user._id, ctx.params['condo'], collection.name, mark].join(' ');
  const before = made.get(key);
  if (before && collection.get(before)) return before;
  const id = make();
  made.set(key, id);
  if (made.size > MOST) made.delete(made.keys().next().value!);
  return id;
}
