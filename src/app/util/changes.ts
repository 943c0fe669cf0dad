import { isMasked } from './masked';

/** What a list or a group of values was when the form opened. It travels with the changed one, but not over the line. */
const FORMER = Symbol('former');

type Group = Record<string, unknown>;

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

/** Values under names of their own, as a condo's words; a record with an id is a reference. */
const isGroup = (value: unknown): value is Group =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !('_id' in value);

/**
 * What a form sends of an existing record: the fields that stand otherwise than when it opened. The rest isn't named:
 * somebody else may have changed it meanwhile. `edited` is a body as the service takes it, and so is `opened`, unless the
 * record itself holds these fields alike. In `params` the service changes only the named keys as well.
 */
export function changesOf<T extends object>(opened: { readonly [Name in keyof T]?: unknown }, edited: T): Partial<T> {
  const before = { ...opened } as Group;
  const changed = Object.entries(edited).filter(([name, value]) => !isSame(value, before[name]));
  return Object.fromEntries(
    changed.map(([name, value]) => {
      const former = before[name];
      return [name, name === 'params' && former && value ? changesOf(former as object, value as object) : withFormer(value, former)];
    }),
  ) as Partial<T>;
}

function withFormer(value: unknown, former: unknown): unknown {
  if (Array.isArray(value) && Array.isArray(former)) {
    return Object.defineProperty([...value], FORMER, { value: former });
  }
  return isGroup(value) && isGroup(former) ? Object.defineProperty({ ...value }, FORMER, { value: former }) : value;
}

const formerOf = (value: unknown): unknown => (value as { [FORMER]?: unknown } | null | undefined)?.[FORMER];

/** Whether there are lists or groups among the changes: the service takes them only whole. */
export function hasWholes(changes: object): boolean {
  return Object.entries(changes).some(([name, value]) => formerOf(value) || (name === 'params' && isGroup(value) && hasWholes(value)));
}

/** The same changes, with lists and groups as they come out of the record as it stands by now. */
export function changesOnto(latest: unknown, changes: object): object {
  const now = (latest ?? {}) as Group;
  return Object.fromEntries(
    Object.entries(changes).map(([name, value]) => {
      const former = formerOf(value);
      if (former) {
        return [name, merge(now[name], former, value)];
      }
      return [name, name === 'params' && isGroup(value) ? changesOnto(now[name], value) : value];
    }),
  );
}

/** The whole of a record that the service takes only so: what wasn't changed here goes as it is by now. */
export function wholeWithChanges<T extends object>(latest: Partial<T> | undefined, opened: T, edited: T): T {
  return merge({ ...opened, ...latest }, opened, edited) as T;
}

/** Where both have changed the same single value, the last one counts. */
function merge(now: unknown, former: unknown, edited: unknown): unknown {
  if (isSame(former, edited)) {
    return now;
  }
  if (Array.isArray(now) && Array.isArray(former) && Array.isArray(edited)) {
    return mergeLists(now, former, edited);
  }
  if (isGroup(now) && isGroup(former) && isGroup(edited)) {
    return { ...now, ...Object.fromEntries(Object.entries(edited).map(([name, value]) => [name, merge(now[name], former[name], value)])) };
  }
  return edited;
}

/** What others have added comes last; what they have taken away is gone. */
function mergeLists(now: unknown[], former: unknown[], edited: unknown[]): unknown[] {
  const [nowByKey, formerByKey] = [now, former].map((list) => new Map(list.map((entry) => [keyOf(entry), entry])));
  if (nowByKey.has(undefined) || formerByKey.has(undefined)) {
    return edited;
  }
  const mine = edited.flatMap((entry) => {
    const key = keyOf(entry);
    if (!formerByKey.has(key)) {
      return [entry];
    }
    return nowByKey.has(key) ? [merge(nowByKey.get(key), formerByKey.get(key), entry)] : [];
  });
  const known = new Set([...former, ...edited].map(keyOf));
  return [...mine, ...now.filter((entry) => !known.has(keyOf(entry)))];
}

/** By what an entry is known again: its text, or its id. Nothing for a masked one, which stands for any other. */
function keyOf(entry: unknown): unknown {
  const key = typeof entry === 'object' ? (entry as { _id?: string } | null)?._id : entry;
  return isMasked(String(key)) ? undefined : key;
}
