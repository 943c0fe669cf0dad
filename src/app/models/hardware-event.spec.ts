/*
 * Checks that the raw fields of an event become a readable row, with a dash or null for what is
 * missing.
 */
import { expect, it } from 'vitest';
import { rowOf } from './hardware-event';

const ANA = { firstName: 'Ana', lastName: 'Lima', picture: { _id: 'f1', thumbnail: 'ana.jpg' } };
/**
 * The row of an empty event; each case below lists only what differs from it.
 */
const NOBODY = { fullName: '-', picture: null, eventName: '-', vehicle: '-', serial: '-', deviceType: '-', local: '-' };

// The user wins over whoever wrote the event down, picture included: Bruno has none, so Ana's
// isn't shown. A code without a label, such as 'NFC', appears as it is.
it.each([
  [{}, {}],
  [{ createdBy: ANA }, { fullName: 'Ana Lima', picture: expect.objectContaining({ thumbnail: 'ana.jpg' }) }],
  [{ user: { firstName: 'Bruno', lastName: 'Reis' }, createdBy: ANA }, { fullName: 'Bruno Reis' }],
  [
    { deviceType: 'TP', vehicle: { brand: 'HONDA', plate: 'AYB4C21' } },
    { deviceType: 'Tag passivo (veícular)', vehicle: 'HONDA-AYB4C21' },
  ],
  [{ deviceType: 'NFC' }, { deviceType: 'NFC' }],
  [{ eventType: 'VISITOR' }, { eventName: 'Visitante' }],
  [{ eventType: 'TRIGGER', label: 'Portão aberto' }, { eventName: 'Portão aberto' }],
])('an event with %j reads %j', (event, expected) => {
  // toMatchObject ignores further keys, so the id and the formatted time aren't compared.
  expect(rowOf({ _id: 'e1', createdAt: '2026-03-04T12:05:06.000Z', ...event })).toMatchObject({ ...NOBODY, ...expected });
});
