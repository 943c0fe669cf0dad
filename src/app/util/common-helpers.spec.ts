/*
 * Checks the hour, distance, file and random helpers.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { distanceInMeters, hourFromUtc, hourToUtc, randomHex, readAsDataUrl } from './common-helpers';

describe('common helpers', () => {
  // Otherwise the faked offset would reach later tests.
  afterEach(() => vi.restoreAllMocks());

  it('converts hours of the day between the device and UTC', () => {
    // An offset of 180 minutes means three hours behind UTC: 8 becomes 11, and 22 passes midnight
    // to 1.
    vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(180);
    expect([hourToUtc(8), hourToUtc(22), hourFromUtc(11), hourFromUtc(1)]).toEqual([11, 1, 8, 22]);
  });

  it('measures distances on the globe', () => {
    expect(distanceInMeters([-23.5, -46.6], [-23.5, -46.6])).toBe(0);
    // One degree of the equator is 6,371,000 × π / 180 metres; the -1 tolerates less than 5
    // metres.
    expect(distanceInMeters([0, 0], [0, 1])).toBeCloseTo(111195, -1);
  });

  it('reads files as data addresses', async () => {
    expect(await readAsDataUrl(new Blob(['x'], { type: 'text/plain' }))).toBe('data:text/plain;base64,eA==');
    await expect(readAsDataUrl()).rejects.toThrow('No data detected');
  });

  it('draws hexadecimal digits', () => {
    expect(randomHex(16)).toMatch(/^[0-9a-f]{16}$/);
  });
});
