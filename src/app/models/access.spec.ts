/*
 * Checks what an access derives from a received record, and the body that it sends back.
 */
import { describe, expect, it } from 'vitest';
import { Access } from './access';
import { User } from './user';

const entry = { inDate: '2026-03-10T12:00:00.000Z' };
const exit = { outDate: '2026-03-10T15:00:00.000Z' };

describe('Access', () => {
  // The first row has both dates: the entry wins for label and date alike. An empty record has no
  // source, so no label.
  it.each([
    [{ ...entry, ...exit, source: 'OCCURRENCE' }, 'Entrada', entry.inDate, true, 'Liberação'],
    [{ ...exit, source: 'GATE' }, 'Saída', exit.outDate, true, 'Portaria'],
    [{}, '', null, false, undefined],
  ])('reads %j', (record, label, date, isRegistered, source) => {
    const access = new Access(record);
    expect([access.accessTypeLabel, access.accessDate, access.isRegistered(), access.sourceLabel]).toEqual([
      label,
      date,
      isRegistered,
      source,
    ]);
    // An access without a source counts as the gatekeeper's too.
    expect(access.isCreatedAsGatekeeper()).toBe(source !== 'Liberação');
  });

  it('names who passed and who approved it', () => {
    const ana = { _id: 'ana', firstName: 'Ana', lastName: 'Lima' };
    // The condo contact goes before the user, and the written name before the approver's own.
    const access = new Access({ condoContact: { _id: 'rui' }, user: ana, approvedBy: ana, approvedByName: 'Bruno Paz' });
    expect([access.contact?._id, access.approvedByAsString]).toEqual(['rui', 'Bruno Paz']);
    expect(new Access({ approvedBy: ana }).approvedByAsString).toBe('Ana Lima');
    expect(new Access({}).approvedByAsString).toBe('');
  });

  it('goes back with ids, and only with what is set', () => {
    // These go out even when empty; `approvedBy` stays null.
    const always = { type: 'VISITOR', obs: '', approvedBy: null, approvedByName: '' };
    // GATE is the default when no record is given at all. The record below names no source and
    // ends with an empty one.
    expect(new Access().createBackObject()).toEqual({ ...always, source: 'GATE', status: '' });
    const access = new Access({
      ...entry,
      condoContact: { _id: 'rui' },
      condoVehicle: 'car',
      place: 'Garagem',
      occurrence: { _id: 'one' },
    });
    // Set after construction as a user, it still leaves as a bare id.
    access.approvedBy = new User('ana');
    expect(access.createBackObject()).toEqual({
      ...always,
      ...entry,
      source: '',
      status: '',
      approvedBy: 'ana',
      local: 'Garagem',
      condoContact: 'rui',
      condoVehicle: 'car',
      occurrence: 'one',
    });
  });
});
