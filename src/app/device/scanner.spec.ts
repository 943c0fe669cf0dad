/*
 * Plays a camera whose picture is whatever `seen` holds, under a fake clock, and counts the texts
 * handed over. A scan ends with its first text, so each stage starts a new one and names "gate" as
 * settled.
 */
import { Scanner } from './scanner';

it('counts the code that stays before the phone once, until it has been away or half a minute has passed', async () => {
  let seen: string | undefined = 'gate';
  const detect = () => Promise.resolve(seen ? [{ rawValue: seen }] : []);
  vi.stubGlobal(
    'BarcodeDetector',
    class {
      static readonly getSupportedFormats = () => Promise.resolve(['qr_code']);
      readonly detect = detect;
    },
  );
  const camera = { getTracks: () => [] };
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: () => Promise.resolve(camera) } });
  vi.useFakeTimers();
  const scanner = new Scanner({ play: () => Promise.resolve() } as unknown as HTMLVideoElement);
  await scanner.prepare();
  const read: string[] = [];
  const scan = (settled?: string) => scanner.scan((text) => read.push(text), settled);

  await scan();
  expect(read).toEqual(['gate']);
  await scan('gate');
  await vi.advanceTimersByTimeAsync(20_000);
  // A blurred look or two is no absence.
  seen = undefined;
  // At a look every 150 ms these are three misses, fewer than the eight that make an absence.
  await vi.advanceTimersByTimeAsync(400);
  seen = 'gate';
  await vi.advanceTimersByTimeAsync(5000);
  expect(read).toHaveLength(1);
  seen = undefined;
  // Some thirteen misses. Only about 27 seconds of this scan have passed, so the absence makes the
  // code count, not the time.
  await vi.advanceTimersByTimeAsync(2000);
  seen = 'gate';
  await vi.advanceTimersByTimeAsync(200);
  expect(read).toHaveLength(2);

  await scan('gate');
  await vi.advanceTimersByTimeAsync(29_000);
  expect(read).toHaveLength(2);
  // Now 31 seconds without a miss.
  await vi.advanceTimersByTimeAsync(2000);
  expect(read).toHaveLength(3);

  await scan('gate');
  seen = 'garage';
  await vi.advanceTimersByTimeAsync(200);
  expect(read.at(-1)).toBe('garage');
  scanner.destroy();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});
