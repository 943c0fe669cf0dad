/**
 * Lets so much heavy work run at a time, in the order in which it comes. It shares a few threads with the writing of
 * records, for which every answer waits.
 */
export function lanes(count: number): <T>(work: () => Promise<T>) => Promise<T> {
  const ends: Promise<unknown>[] = Array.from({ length: count }, () => Promise.resolve());
  let next = 0;
  return (work) => {
    next = (next + 1) % count;
    const done = ends[next]!.then(work);
    ends[next] = done.catch(() => undefined);
    return done;
  };
}
