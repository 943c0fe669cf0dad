/*
 * Checks which device kinds a condo offers for the makers it has enabled: each kind once, in the
 * order in which the makers' table first names it.
 */
import { expect, it } from 'vitest';
import { Condo } from './condo';
import { devicesFor } from './device-type';

it.each([
  ['', ''],
  ['linear intelbras', 'RF CT BM TP FACIAL'],
  ['linear controlId hikvision utech intelbras', 'RF CT BM TP CARD FACIAL QR'],
])('a condo with "%s" offers "%s"', (makers, devices) => {
  const blocks = makers.split(' ').map((maker) => [maker, { enabled: true }]);
  expect(devicesFor(new Condo({ _id: 'c1', ...Object.fromEntries(blocks) })).join(' ')).toBe(devices);
});
