/*
 * Starts the service from environment variables, prints its address and keeps running until a
 * signal closes it. A failed start ends with one readable line and exit code 1.
 */
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { startService } from './app';
import { SIGN_INS } from './demo';

const { PORT = '8100', HOST = '127.0.0.1', DATA_DIR = '.data', SEED, APP_DIR, WHITE_LABEL, OUTBOX } = process.env;

try {
  const service = await startService({
    port: Number(PORT),
    host: HOST,
    dataDir: DATA_DIR,
    seedFile: SEED || undefined,
    appDir: APP_DIR || join(dirname(fileURLToPath(import.meta.url)), '..', 'app', 'browser'),
    whiteLabel: WHITE_LABEL || undefined,
    outbox: OUTBOX === 'off' ? false : OUTBOX === 'on' ? true : undefined,
  });
  console.log(`Quintrel: ${service.url}`);
  if (service.isDemo) console.log(SIGN_INS);

  let isStopping = false;
  for (const signal of ['SIGTERM', 'SIGINT'] as const) {
    // A second signal during closing changes nothing, so `close` runs once. `finally` ends the
    // process even when closing fails, and with code 0 then too.
    process.on(signal, () => {
      if (isStopping) return;
      isStopping = true;
      void service.close().finally(() => process.exit(0));
    });
  }
} catch (error) {
  const { code, path, message } = error as NodeJS.ErrnoException;
  const reason =
    code === 'EADDRINUSE' ? `port ${PORT} is in use; choose another one with PORT` : path ? `can't use "${path}" (${code})` : message;
  console.error(`Quintrel can't start: ${reason}`);
  process.exit(1);
}
