/**
 * What a form sends of an existing record: the fields that stand otherwise than when it opened. The rest isn't named:
 * somebody else may have changed it meanwhile. `edited` is a body as the service takes it, and so is `opened`, unless the
 * record itself holds these fields alike. In `params` the service changes only the named keys as well.
 */
export function changesOf<T extends object>(opened: { readonly [Name in keyof T]?: unknown }, edited: T): Partial<T> {
  const before: Partial<Record<string, unknown>> = { ...opened };
  const changes: Record<string, unknown> = {};
  for (const [name, value] of Object.entries(edited)) {
    if (JSON.stringify(value) !== JSON.stringify(before[name])) {
      const former = before[name];
      changes[name] = name === 'params' && former && value ? changesOf(former as object, value as object) : value;
    }
  }
  return changes as Partial<T>;
}

/** The same where the service takes several values only together: those that weren't changed here go as they are by now. */
export function wholeWithChanges<T extends object>(latest: Partial<T> | undefined, opened: T, edited: T): T {
  return { ...opened, ...latest, ...changesOf(opened, edited) };
}
