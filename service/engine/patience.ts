import { setImmediate as afterAnswer, setTimeout as pause } from 'node:timers/promises';
import { badRequest } from './failure';

/**
 * One request must not hold up all others: its loops ask now and then whether they may go on. The processor's time
 * counts too, because on a busy machine the clock runs on without this service.
 */
export function patience(longest = 500): () => void {
  const started = performance.now();
  const before = process.cpuUsage();
  return () => {
    if (performance.now() - started < longest) return;
    const { user, system } = process.cpuUsage(before);
    if ((user + system) / 1000 > longest) throw badRequest('This takes too long. Ask for less at once');
  };
}

/** Milliseconds from which on a request counts as long, because others notice it. */
const LONG = 50;
const REST = 20;
/** People whose last request took long. */
const resting = new Map<string, Promise<void>>();

async function rest(person: string): Promise<void> {
  // The answer is written first, which takes time as well.
  await afterAnswer();
  await pause(REST);
  resting.delete(person);
}

/** Lets everybody else go first after a long request, before the same person's next one. */
export async function inTurn<T>(person: string, work: () => Promise<T>): Promise<T> {
  while (resting.has(person)) await resting.get(person);
  const started = performance.now();
  // Others wait for what `work` does at once, not for what it awaits.
  const result = work();
  if (performance.now() - started > LONG) resting.set(person, rest(person));
  return result;
}
