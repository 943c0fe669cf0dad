const FIRST_PAUSE = 1000;
const LONGEST_PAUSE = 30_000;

/**
 * Hands over the data of each event that the service sends, and connects again by itself until it is stopped.
 *
 * @param authorization asked at each connection: credentials change while the app runs
 * @returns stops the stream
 */
export function openStream(url: URL, authorization: () => string, onEvent: (data: string) => void): () => void {
  const stop = new AbortController();
  void keepOpen(url, authorization, onEvent, stop.signal);
  return () => stop.abort();
}

async function keepOpen(url: URL, authorization: () => string, onEvent: (data: string) => void, signal: AbortSignal): Promise<void> {
  let pause = FIRST_PAUSE;
  while (!signal.aborted) {
    try {
      // The browser's own event source can't send credentials.
      const { ok, body } = await fetch(url, { headers: { Authorization: authorization() }, signal });
      if (ok && body) {
        pause = FIRST_PAUSE;
        await readEvents(body, onEvent);
      }
    } catch {
      // Lost or stopped: the loop knows which.
    }
    await new Promise((resolve) => setTimeout(resolve, pause));
    pause = Math.min(pause * 2, LONGEST_PAUSE);
  }
}

async function readEvents(body: ReadableStream<Uint8Array>, onEvent: (data: string) => void): Promise<void> {
  const decoder = new TextDecoder();
  const reader = body.getReader();
  let text = '';
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    const events = (text + decoder.decode(part.value, { stream: true })).split('\n\n');
    text = events.pop() ?? '';
    for (const event of events) {
      // Anything else is a comment that keeps the connection alive.
      if (event.startsWith('data:')) {
        onEvent(event.slice('data:'.length));
      }
    }
  }
}
