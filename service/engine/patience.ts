import { badRequest } from './failure';

/**
 * One request must not hold up all others: its loops ask now and then whether they may go on. The processor's time
 * counts too, because on a busy machine the clock runs on without this service.
 */
export function patience(longest = 500): () => void {
  const started = performance.now();
  const { user } = process.cpuUsage();
  return () => {
    if (performance.now() - started > longest && (process.cpuUsage().user - user) / 1000 > longest)
      throw badRequest('This takes too long. Ask for less at once');
  };
}
