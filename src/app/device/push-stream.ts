import { filter, firstValueFrom, from, fromEvent, race, timeout, timer } from 'rxjs';

const FIRST_PAUSE = 1000;
const LONGEST_PAUSE = 30_000;
/** Three signs of life that didn't come: a phone that slept may hold a connection that is long gone. */
const LONGEST_SILENCE = 45_000;

/** The phone is looked at again. */
const woken = () => fromEvent(document, 'visibilitychange').pipe(filter(() => !document.hidden));

interface StreamHandlers {
  onEvent: (data: string) => void;
  /** The stream stands again; what was sent meanwhile is lost to it. */
  onReopened: () => void;
  /** The credentials are no longer good. */
  onRefused: () => void;
}

/**
 * Hands over the data of each event that the service sends, and connects again by itself until it is stopped.
 *
 * @param authorization asked at each connection: credentials change while the app runs
 * @returns stops the stream
 */
export function openStream(url: URL, authorization: () => string, handlers: StreamHandlers): () => void {
  const stop = new AbortController();
  void keepOpen(url, authorization, handlers, stop.signal);
  return () => stop.abort();
}

async function keepOpen(url: URL, authorization: () => string, handlers: StreamHandlers, signal: AbortSignal): Promise<void> {
  const { onEvent, onReopened, onRefused } = handlers;
  let pause = FIRST_PAUSE;
  let wasDown = false;
  let refused = '';
  while (!signal.aborted) {
    try {
      // The browser's own event source can't send credentials.
      const credentials = authorization();
      const { ok, body, status } = await fetch(url, { headers: { Authorization: credentials }, signal });
      if (status === 401 && credentials === refused) {
        onRefused();
      }
      // Once means little: whoever changes the password here may not have the answer with the new ones yet.
      refused = status === 401 ? credentials : '';
      if (ok && body) {
        pause = FIRST_PAUSE;
        if (wasDown) {
          onReopened();
        }
        await readEvents(body, onEvent);
      }
    } catch {
      // Lost or stopped: the loop knows which.
    }
    wasDown = true;
    // The phone knows first when its line is back.
    // All phones lose it at once when the service starts anew: they come back one after another.
    await firstValueFrom(race(timer(pause * (1 - Math.random() / 2)), fromEvent(window, 'online'), woken()));
    pause = Math.min(pause * 2, LONGEST_PAUSE);
  }
}

async function readEvents(body: ReadableStream<Uint8Array>, onEvent: (data: string) => void): Promise<void> {
  const decoder = new TextDecoder();
  const reader = body.getReader();
  let heard = Date.now();
  // The time-out slept too: whoever wakes the phone would look at yesterday's lists until it ends.
  const overslept = () => woken().pipe(filter(() => Date.now() - heard > LONGEST_SILENCE));
  const read = async () => {
    const part = await firstValueFrom(race(from(reader.read()).pipe(timeout(LONGEST_SILENCE)), overslept()));
    heard = Date.now();
    return part instanceof Event ? { done: true as const, value: undefined } : part;
  };
  let text = '';
  try {
    for (let part = await read(); !part.done; part = await read()) {
      const events = (text + decoder.decode(part.value, { stream: true })).split('\n\n');
      text = events.pop() ?? '';
      for (const event of events) {
        // Anything else is a comment that keeps the connection alive.
        if (event.startsWith('data:')) {
          onEvent(event.slice('data:'.length));
        }
      }
    }
  } finally {
    reader.cancel().catch(() => undefined);
  }
}
