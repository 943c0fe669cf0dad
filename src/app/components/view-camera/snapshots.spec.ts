/*
 * Runs snapshotsOf against a mocked CapacitorHttp under fake timers and looks at two things: which
 * Authorization headers went out, and what the subscriber saw. Each case sets the answers first,
 * starts a stream with watch, moves the clock with pass and then compares. Pictures and the word
 * 'failed' land in the same list, in their order.
 */
import { snapshotsOf } from './snapshots';

interface Question {
  headers: { Authorization?: string };
}

const PICTURE = { status: 200, headers: {}, data: btoa('picture') };
const GONE = { status: 500, headers: {}, data: '' };
const camera = { _id: 'c', name: 'Rua', snapshotUrl: 'http://10.0.0.7:8080/snap.cgi?channel=1', user: 'a"b', password: 'segredo' };

/** Stands for the phone's own client, which asks the cameras. */
const ask = vi.fn<(question: Question) => unknown>();
const asked = () => ask.mock.calls.map(([{ headers }]) => headers.Authorization);

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('Capacitor', { Plugins: { CapacitorHttp: { request: async (question: Question) => ask(question) } } });
  // Stands for the browser's own reading of pictures.
  vi.stubGlobal('createImageBitmap', (file: Blob) => file);
  // Hands the array back unfilled, so the client nonce, and with it the expected digest response,
  // is the same in each run.
  vi.spyOn(crypto, 'getRandomValues').mockImplementation((bytes) => bytes);
  vi.spyOn(console, 'log').mockReturnValue();
  ask.mockReset().mockReturnValue(PICTURE);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function watch(manufacturer?: string, password = camera.password) {
  const seen: unknown[] = [];
  const run = snapshotsOf({ ...camera, manufacturer, password }).subscribe({
    next: (picture) => seen.push(picture),
    error: () => seen.push('failed'),
  });
  return { seen, leave: () => run.unsubscribe() };
}

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

it.each([
  [undefined, [undefined]],
  ['HIKVISION', ['Basic YSJiOnNlZ3JlZG8=']],
  [
    'INTELBRAS',
    [
      'Basic YSJiOnNlZ3JlZG8=',
      'Digest username="a\\"b", realm="Porta, 1", nonce="n0nce==", uri="/snap.cgi?channel=1", ' +
        'response="1f3ad219628fb60652f9e165b812d5d3", qop=auth, nc=00000001, cnonce="0000000000000000"',
    ],
  ],
])('asks a camera of the maker %s as that wants it', async (maker, headers) => {
  // The comma within the realm and "auth" in second place make sure that quoted members are read
  // whole and that the offer is split.
  const challenge = 'Digest qop="auth-int,auth", realm="Porta, 1", nonce="n0nce==", opaque=""';
  ask.mockReturnValueOnce({ status: 401, headers: { 'WWW-Authenticate': challenge } });
  const { leave } = watch(maker);
  // Covers the tick at 300 ms but not the one at 600, so both INTELBRAS headers come from a single
  // round.
  await pass(350);
  expect(asked()).toEqual(headers);
  leave();
});

it('shows picture after picture, also after ten failures, and gives up after eleven', async () => {
  for (let failures = 0; failures < 10; failures++) ask.mockReturnValueOnce(GONE);
  const { seen } = watch();
  await pass(5000);
  expect(seen.length).toBeGreaterThan(5);
  // The stubbed createImageBitmap returns the file itself, so its size shows that the base64 was
  // decoded.
  expect(seen.at(-1)).toMatchObject({ size: 'picture'.length });
  ask.mockReset().mockReturnValue(GONE);
  await pass(5000);
  expect(seen.at(-1)).toBe('failed');
  expect(ask.mock.calls.length).toBeLessThanOrEqual(12);
});

it.each([
  [undefined, 2],
  ['INTELBRAS', 1],
])('waits for a silent camera of the maker %s with %d questions at most, and not for long', async (maker, most) => {
  // A failure after four seconds weighs 1 + 4 = 5, so the third brings the count to 15, past the
  // limit of ten.
  ask.mockImplementation(() => new Promise((_, reject) => setTimeout(reject, 4000)));
  const { seen } = watch(maker);
  await pass(3900);
  expect(ask).toHaveBeenCalledTimes(most);
  await pass(12_000);
  expect(seen).toEqual(['failed']);
});

it('asks nothing once nobody watches', async () => {
  ask.mockReturnValue(GONE);
  const { seen, leave } = watch();
  // By now failed questions are waiting for their retry, so leaving has to cancel those timers as
  // well as the interval.
  await pass(700);
  leave();
  ask.mockClear();
  await pass(5000);
  expect([ask.mock.calls, seen]).toEqual([[], []]);
});

// btoa throws on "ł", and it is called outside the part that retry repeats, so the error reaches
// the subscriber on the first tick.
it('gives up at once on a password that no camera could be sent', async () => {
  const { seen } = watch('HIKVISION', 'zł');
  await pass(300);
  expect([ask.mock.calls, seen]).toEqual([[], ['failed']]);
});
