import { isAlike, isMasked } from './masked';

/**
 * What the record may hold of a list or a group of values on this form's account: what it was when the form opened, and what
 * was sent since without an answer. It travels with the changed one, but not over the line.
 */
const FORMERS = Symbol('formers');
/** The form behind the changes, in the same way. */
const FORM = Symbol('form');

type Group = Record<string, unknown>;

interface Form {
  opened: Group;
  edited: object;
}

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

/** Values under names of their own, as a condo's words; a record with an id is a reference. */
const isGroup = (value: unknown): value is Group =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !('_id' in value);

const carry = <T extends object>(carrier: T, name: symbol, value: unknown): T => Object.defineProperty(carrier, name, { value });
const carried = <T>(carrier: unknown, name: symbol) => (carrier as Record<symbol, T | undefined> | null | undefined)?.[name];

/**
 * What a form sends of an existing record: the fields that stand otherwise than when it opened. The rest isn't named:
 * somebody else may have changed it meanwhile. `edited` is a body as the service takes it, and so is `opened`, unless the
 * record itself holds these fields alike. In `params` the service changes only the named keys as well.
 *
 * Add to what it yields by `Object.assign`: a copy no longer knows its form, see `changesAfter`.
 */
export function changesOf<T extends object>(opened: { readonly [Name in keyof T]?: unknown }, edited: T): Partial<T> {
  return carry(differences([opened as Group], edited), FORM, { opened, edited }) as Partial<T>;
}

/**
 * The same changes after others that got no answer: the record may hold those. So what they named goes again as the form
 * has it now, also where the person has taken it back.
 */
export function changesAfter(unanswered: readonly object[], changes: object): object {
  const form = carried<Form>(changes, FORM);
  return form && unanswered.length ? { ...changes, ...differences([form.opened, ...(unanswered as Group[])], form.edited) } : changes;
}

/** @param formers what the form opened with, and what it has sent since: not all of the names */
function differences([opened, ...sent]: readonly Group[], edited: object): Group {
  const changes: Group = {};
  for (const [name, value] of Object.entries(edited)) {
    const formers = [opened, ...sent.filter((body) => name in body)].map((body) => body[name]);
    if (formers.some((former) => !isSame(value, former))) {
      // Unnamed, what was emptied would stay.
      const present = value ?? null;
      changes[name] =
        name === 'params' && formers[0] && present
          ? differences(formers.filter(Boolean) as Group[], present)
          : withFormers(present, formers);
    }
  }
  return changes;
}

function withFormers(value: unknown, formers: readonly unknown[]): unknown {
  if (Array.isArray(value) && formers.every(Array.isArray)) {
    return carry([...value], FORMERS, formers);
  }
  return isGroup(value) && formers.every(isGroup) ? carry({ ...value }, FORMERS, formers) : value;
}

/** Whether there are lists or groups among the changes: the service takes them only whole. */
export function hasWholes(changes: object): boolean {
  return Object.entries(changes).some(
    ([name, value]) => carried(value, FORMERS) || (name === 'params' && isGroup(value) && hasWholes(value)),
  );
}

/** The same changes, with lists and groups as they come out of the record as it stands by now. */
export function changesOnto(latest: unknown, changes: object): object {
  const now = (latest ?? {}) as Group;
  return Object.fromEntries(
    Object.entries(changes).map(([name, value]) => {
      const formers = carried<unknown[]>(value, FORMERS);
      if (formers) {
        return [name, merge(now[name], formers, value)];
      }
      return [name, name === 'params' && isGroup(value) ? changesOnto(now[name], value) : value];
    }),
  );
}

/**
 * The whole of a record that the service takes only so: what wasn't changed here goes as it is by now.
 *
 * @param formers what the form opened with, and what it has sent since
 */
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

/** By what an entry is known again: its text, its id, or what a document says. Nothing for any other. */
function keyOf(entry: unknown): string | undefined {
  if (typeof entry !== 'object') {
    return String(entry);
  }
  const { _id, type, number } = (entry ?? {}) as { _id?: string; type?: string; number?: string };
  return _id ?? (type && number ? `${type} ${number}` : undefined);
}
