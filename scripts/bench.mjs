/**
 * Prints the figures of speed, one a line. Wants a quiet machine.
 * `npm run bench -- start notices` prints only those of the named groups.
 */
import { build } from './lib/build.mjs';
import { install } from './lib/run.mjs';

install();
await build();

// These need what may just have been installed.
const { close } = await import('./bench/kit.mjs');
const { startLargeCondo } = await import('./bench/large-condo.mjs');

const named = process.argv.slice(2);
try {
  const large = await startLargeCondo();
  for (const group of [
    'service',
    'notifications',
    'start',
    'notices',
    'register',
    'picker',
    'keys',
    'visitors',
    'chat',
    'deliveries',
    'bookings',
    'report',
    'agenda',
    'gates',
    'finance',
    'ads',
    'documents',
  ]) {
    if (!named.length || named.includes(group)) {
      const { measure } = await import(`./bench/${group}.mjs`);
      await measure(large);
    }
  }
} finally {
  await close();
}
