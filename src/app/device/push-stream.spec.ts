/*
 * Drives openStream with a stubbed fetch and a fake clock, so reconnects that take seconds or
 * hours are checked at once. The clock moves through the asynchronous calls, because between its
 * timers the stream also waits for promises of fetch and of the reader. The stream reconnects
 * until its stop function is called, so each test calls it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { openStream } from './push-stream';

/**
 * Closes after the last part, which the stream takes for a lost line and answers with a new
 * connection.
 */
const body = (...parts: Uint8Array[]) =>
  new ReadableStream<Uint8Array>({
    start(controller) {
      parts.forEach((part) => controller.enqueue(part));
      controller.close();
    },
  });

const handlers = { onEvent: () => undefined, onReopened: () => undefined, onRefused: () => undefined };

describe('openStream', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    // With 0, nextTry waits the full pause, so connections fall on exact seconds.
    vi.spyOn(Math, 'random').mockReturnValue(0);
  });
  afterEach(() => {
    vi.restoreAllMocks();
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it('puts events together and connects again with the present credentials, until it is stopped', async () => {
    const bytes = new TextEncoder().encode(': hello\n\ndata: "não"\n\ndata: 2\n\n');
    // The "ã" takes two bytes, and the cut falls between them: decoding each part on its own would
    // spoil it.
    const middleOfALetter = bytes.indexOf(0xc3) + 1;
    const connect = vi
      .fn()
      .mockResolvedValueOnce({ ok: true, body: body(bytes.slice(0, middleOfALetter), bytes.slice(middleOfALetter)) })
      .mockResolvedValueOnce({ ok: false })
      .mockRejectedValue(new TypeError());
    vi.stubGlobal('fetch', connect);
    let token = 0;
    const events: unknown[] = [];
    const stop = openStream(new URL('http://x/'), () => `Bearer ${++token}`, {
      ...handlers,
      onEvent: (data) => events.push(JSON.parse(data)),
    });

    // Connections come at 0, 1 and 3 s, as the pause doubles after a failure; the next would be at
    // 7 s.
    await vi.advanceTimersByTimeAsync(3500);
    expect(events).toEqual(['não', 2]);
    expect(connect.mock.calls.map(([, options]) => options.headers.Authorization)).toEqual(['Bearer 1', 'Bearer 2', 'Bearer 3']);

    stop();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(connect).toHaveBeenCalledTimes(3);
  });

  it('tells when it stands again after a break, be it a silent one', async () => {
    const silent = () => Promise.resolve({ ok: true, body: new ReadableStream() });
    vi.stubGlobal('fetch', vi.fn().mockImplementationOnce(silent).mockRejectedValueOnce(new TypeError()).mockImplementation(silent));
    const onReopened = vi.fn();
    const stop = openStream(new URL('http://x/'), () => '', { ...handlers, onReopened });

    // Silence ends the first connection at 45 s, the second fails at 46 s, and the third stands at
    // 48 s.
    await vi.advanceTimersByTimeAsync(46_500);
    expect(onReopened).toHaveBeenCalledTimes(0);
    await vi.advanceTimersByTimeAsync(2000);
    expect(onReopened.mock.calls).toEqual([[false]]);
    // After a night in which the timers slept too, at once.
    vi.setSystemTime(Date.now() + 8 * 3_600_000);
    // The clock jumped without running timers, so only this event can end the read; it reconnects
    // without a pause.
    document.dispatchEvent(new Event('visibilitychange'));
    await vi.advanceTimersByTimeAsync(0);
    expect(onReopened.mock.calls).toEqual([[false], [true]]);
    stop();
  });

  it('takes a phone for one that was away also when its line stood all night', async () => {
    let line!: ReadableStreamDefaultController<Uint8Array>;
    const open = () =>
      Promise.resolve({ ok: true, body: new ReadableStream<Uint8Array>({ start: (controller) => void (line = controller) }) });
    vi.stubGlobal('fetch', vi.fn(open));
    const onReopened = vi.fn();
    const stop = openStream(new URL('http://x/'), () => '', { ...handlers, onReopened });
    const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    // Signs of life every 30 s stay below the 45 s limit, while 40 minutes unseen exceed the 30 of
    // LONG_ABSENCE.
    for (let minute = 0; minute < 40; minute += 0.5) {
      await vi.advanceTimersByTimeAsync(30_000);
      line.enqueue(new TextEncoder().encode(': alive\n\n'));
    }
    // Lets the last sign be read while still hidden; read afterwards, it would count as seen and
    // the absence as short.
    await vi.advanceTimersByTimeAsync(0);
    hidden.mockRestore();
    expect(onReopened).not.toHaveBeenCalled();
    document.dispatchEvent(new Event('visibilitychange'));
    await vi.advanceTimersByTimeAsync(0);
    expect(onReopened.mock.calls).toEqual([[true]]);
    stop();
  });

  it('tells of refused credentials once new ones had time to arrive', async () => {
    vi.stubGlobal('fetch', vi.fn().mockResolvedValue({ ok: false, status: 401 }));
    const onRefused = vi.fn();
    let token = 'old';
    const stop = openStream(new URL('http://x/'), () => token, { ...handlers, onRefused });

    // "old" is refused at 0 s, "new" at 1 s and again at 3 s: only the same credentials refused
    // twice in a row are reported.
    await vi.advanceTimersByTimeAsync(500);
    token = 'new';
    await vi.advanceTimersByTimeAsync(1000);
    expect(onRefused).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(2000);
    expect(onRefused).toHaveBeenCalledTimes(1);
    stop();
  });
});
