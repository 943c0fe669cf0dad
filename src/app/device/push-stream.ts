import { filter, firstValueFrom, from, race, timeout } from 'rxjs';
import { nextTry, woken } from './connection';

const FIRST_PAUSE = 1000;
const LONGEST_PAUSE = 30_000;
/** Milliseconds of silence after which a connection counts as lost: the service sends a sign of life three times as often. */
const LONGEST_SILENCE = 45_000;
/** Milliseconds after which everything on screen is read anew: others may have changed things that no push tells of. */
export const LONG_ABSENCE = 30 * 60_000;

interface StreamHandlers {
  onEvent: (data: string) => void;
  /** The stream is connected again, and has missed what was sent meanwhile. `wasLong`: nobody has seen anything come for long. */
  onReopened: (wasLong: boolean) => void;
  /** The credentials are no longer good. */
  onRefused: () => void;
}

/** When something last came, be it a sign of life, and when somebody could last see it. */
class Attention {
  private heard = Date.now();
  private seen = Date.now();
  /** Time-outs sleep with the phone: whoever wakes it would look at yesterday's lists until they end. */
  readonly overslept = woken.pipe(filter(() => this.isLate() || Date.now() - this.heard > LONGEST_SILENCE));

  hear(): void {
    this.heard = Date.now();
    this.seen = document.hidden ? this.seen : this.heard;
  }

  isLate(): boolean {
    return Date.now() - this.seen > LONG_ABSENCE;
  }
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
  const attention = new Attention();
  let pause = FIRST_PAUSE;
  let refused = '';
  for (let isFirst = true; !signal.aborted; isFirst = false) {
    try {
      // The browser's own event source can't send credentials.
      const credentials = authorization();
      const { ok, body, status } = await fetch(url, { headers: { Authorization: credentials }, signal });
      if (status === 401 && credentials === refused) {
        onRefused();
      }
      // One refusal means little: after a change of password, the answer with the new credentials may still be on its way.
      refused = status === 401 ? credentials : '';
      if (ok && body) {
        pause = FIRST_PAUSE;
        if (!isFirst) {
          onReopened(attention.isLate());
        }
        if (await readEvents(body, attention, onEvent)) {
          continue;
        }
      }
    } catch {
      // Lost or stopped: the loop knows which.
    }
    await nextTry(pause);
    pause = Math.min(pause * 2, LONGEST_PAUSE);
  }
}

/** Yields whether it ends because somebody has woken the phone, and waits. */
async function readEvents(body: ReadableStream<Uint8Array>, attention: Attention, onEvent: (data: string) => void): Promise<boolean> {
  const decoder = new TextDecoder();
  const reader = body.getReader();
  let text = '';
  try {
    for (;;) {
      attention.hear();
      const part = await firstValueFrom(race(from(reader.read()).pipe(timeout(LONGEST_SILENCE)), attention.overslept));
      if (part instanceof Event || part.done) {
        return part instanceof Event;
      }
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
