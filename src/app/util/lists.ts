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
