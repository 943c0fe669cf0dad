import { isAlike, isMasked } from './masked';

type Group = Record<string, unknown>;

export const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

/** Values under names of their own, as a condo's words; a record with an id is a reference. */
const isGroup = (value: unknown): value is Group =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !('_id' in value);

/**
 * The fields of `edited` that stand otherwise than in one of its `formers`: what a form opened with, and what it has sent
 * since. The rest isn't named: somebody else may have changed it meanwhile. In `params` the service changes only the named
 * keys as well. Lists and groups of values it takes only whole: they come out of the `latest` record, with the same changes.
 */
export function changesOf(formers: readonly object[], edited: object, latest?: object): Group {
  const changes: Group = {};
  for (const [name, value] of Object.entries(edited)) {
    const before = formers.filter((former, at) => !at || name in former).map((former) => (former as Group)[name]);
    if (before.every((former) => isSame(value, former))) {
      continue;
    }
    // Unnamed, what was emptied would stay.
    const present = value ?? null;
    const now = (latest as Group | undefined)?.[name];
    if (name === 'params' && before[0] && present) {
      changes[name] = changesOf(before.filter(Boolean) as Group[], present, latest && ((now as Group | undefined) ?? {}));
    } else {
      changes[name] = latest ? merge(now, before, present) : present;
    }
  }
  return changes;
}

/** Whether there are lists or groups among the changes. */
export function hasWholes(changes: object): boolean {
  return Object.entries(changes).some(
    ([name, value]) => Array.isArray(value) || (isGroup(value) && (name !== 'params' || hasWholes(value))),
  );
}

/** The whole of a record that the service takes only so: what wasn't changed here goes as it is by now. */
export function wholeWithChanges<T extends object>(latest: Partial<T> | undefined, formers: readonly T[], edited: T): T {
  return merge({ ...formers[0], ...latest }, formers, edited) as T;
}

/** Where both have changed the same single value, the last one counts. */
function merge(now: unknown, formers: readonly unknown[], edited: unknown): unknown {
  if (formers.every((former) => isSame(former, edited))) {
    return now;
  }
  if (Array.isArray(now) && Array.isArray(edited) && formers.every(Array.isArray)) {
    return mergeLists(now, formers, edited);
  }
  if (isGroup(now) && isGroup(edited) && formers.every(isGroup)) {
    const valueOf = (name: string) => formers.map((former) => former[name]);
    return { ...now, ...Object.fromEntries(Object.entries(edited).map(([name, value]) => [name, merge(now[name], valueOf(name), value)])) };
  }
  return edited;
}

/** What others have added comes last; what they have taken away is gone. */
function mergeLists(now: unknown[], formers: readonly unknown[][], edited: unknown[]): unknown[] {
  if ([now, ...formers].some((list) => list.some((entry) => keyOf(entry) === undefined))) {
    return edited;
  }
  const present = finderIn(now);
  const [mine, ...former] = [edited, ...formers].map(finderIn);
  const changed = edited.flatMap((entry) => {
    const before = former.map((find) => find(entry)).filter((one) => one !== undefined);
    const latest = present(entry);
    if (before.length && latest !== undefined) {
      return [merge(latest, before, entry)];
    }
    return before.length < formers.length ? [entry] : [];
  });
  // The one unit of a parcel is a single value too.
  const isSingle = changed.length > 0 && [now, edited, ...formers].every(({ length }) => length === 1);
  return isSingle ? changed : [...changed, ...now.filter((entry) => [mine, ...former].every((find) => find(entry) === undefined))];
}

/** Finds entries again in a list: one and the same may be masked in one of two lists. */
function finderIn(list: readonly unknown[]): (entry: unknown) => unknown {
  const entries = new Map(list.map((entry) => [keyOf(entry) ?? '', entry]));
  const masked = [...entries.keys()].filter(isMasked);
  return (entry) => {
    const key = keyOf(entry) ?? '';
    const alike = entries.has(key) ? key : (isMasked(key) ? [...entries.keys()] : masked).find((other) => isAlike(key, other));
    return alike === undefined ? undefined : entries.get(alike);
  };
}

/** By what an entry is known again: its text, its id, what a document says, a visitor's weekday, or a fine's notice. Nothing for any other. */
function keyOf(entry: unknown): string | undefined {
  if (typeof entry !== 'object') {
    return String(entry);
  }
  const { _id, type, number, day, time } = (entry ?? {}) as Partial<Record<string, string | number>>;
  return (_id ?? (type && number ? `${type} ${number}` : (day ?? time)))?.toString();
}
