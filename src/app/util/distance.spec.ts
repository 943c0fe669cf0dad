/*
 * Checks a distance of zero and one degree along the equator, about 111 km.
 */
import { expect, it } from 'vitest';
import { distanceInMeters } from './distance';

it('measures distances on the globe', () => {
  expect(distanceInMeters([-23.5, -46.6], [-23.5, -46.6])).toBe(0);
  expect(distanceInMeters([0, 0], [0, 1])).toBeCloseTo(111195, -1);
});
