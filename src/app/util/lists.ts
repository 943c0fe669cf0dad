interface Entry {
  readonly _id: string;
}

/** The list with the record in the place of the one with the same id. Without such a one, nothing changes. */
export function withReplaced<T extends Entry>(list: readonly T[], record: T): T[] {
  return list.map((one) => (one._id === record._id ? record : one));
}

export function withRemoved<T extends Entry>(list: readonly T[], { _id }: Entry): T[] {
  return list.filter((one) => one._id !== _id);
}

/** The list with the entries as they are by now. They keep their order, and a new one stands before the one that follows it in `latest`. */
export function caughtUp<T extends Entry>(list: readonly T[], latest: readonly T[]): T[] {
  const present = new Map(latest.map((entry) => [entry._id, entry]));
  const entries = list.flatMap(({ _id }) => present.get(_id) ?? []);
  const listed = new Set(entries);
  latest.forEach((entry, index) => {
    if (!listed.has(entry)) {
      const next = latest.slice(index).find((one) => listed.has(one));
      entries.splice(next ? entries.indexOf(next) : entries.length, 0, entry);
    }
  });
  return entries;
}
