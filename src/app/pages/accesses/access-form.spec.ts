/*
 * Checks AccessForm directly, with no page or service: each test calls its methods in the order a
 * gate would and reads the outcome from the controls or from the object to be sent. The first of
 * the three users plays the gate throughout, the one who answers when no resident does. Much of it
 * turns on `approvedBy`, where null means that somebody still has to be asked.
 */
import { expect, it } from 'vitest';
import { Access } from '@app/models/access';
import { CondoContact } from '@app/models/contact';
import { GateOccurrence } from '@app/models/occurrence';
import { User } from '@app/models/user';
import { AccessForm } from './access-form';

/**
 * Ids equal first names, so an expected 'Bruno' can stand for an id as well as a name.
 */
const [caio, bruno, ana] = ['Caio', 'Bruno', 'Ana'].map((firstName) => new User({ _id: firstName, firstName }));
const unit = { _id: 'r', identification: '101A', users: [bruno] };

it('asks who has let the visitor in, and knows when a liberation no longer speaks for them', () => {
  const form = new AccessForm(caio);
  form.takeLiberation(new GateOccurrence({ createdBy: bruno, residence: unit }));
  expect(form.access()).toMatchObject({ source: 'OCCURRENCE', approvedBy: 'Bruno', residence: 'r' });

  form.dropLiberation();
  // This Bruno has an id but no name. The expectation below holds only if the form keeps the
  // fuller object it knew from the liberation.
  form.offerPeopleOf({ ...unit, users: [new User({ _id: 'Bruno' }), ana] });
  expect([form.group.value.approvedBy, form.approvers()]).toEqual([null, [bruno, ana]]);
  form.setResidence(null);
  expect(form.access()).toMatchObject({ source: 'GATE', approvedBy: 'Caio' });
});

// Columns: title, users, voter, expected approvers, expected choice. In the second row the voter
// is a user too and mustn't be listed twice. Only where the gate itself is on the list is somebody
// chosen beforehand.
it.each([
  ['a tenant whose landlord lives elsewhere', [bruno], ana, [bruno, ana], null],
  ['an owner who lives there', [ana], ana, [ana], null],
  ['a home that only has an owner', [], ana, [ana], null],
  ['an empty home, for which the gate answers', [], null, [caio], caio],
])('offers whoever may let somebody in: %s', (_, users, voter, approvers, chosen) => {
  const form = new AccessForm(caio);
  form.setResidence({ ...unit, users, voter });
  expect([form.approvers(), form.group.value.approvedBy]).toEqual([approvers, chosen]);
});

it('brings the unit of the last visit, but neither to another visitor nor over what the gate has chosen', () => {
  const form = new AccessForm(caio);
  const visit = new Access({ residence: { ...unit, voter: ana }, approvedBy: ana._id });
  const shown = () => [form.group.value.residence?.identification, form.group.value.approvedBy?._id];
  form.takeVisit(visit);
  expect(shown(), 'nobody has been asked yet').toEqual(['101A', undefined]);
  const takeBack = form.takeLeave();
  expect(shown()).toEqual(['101A', 'Ana']);
  takeBack();
  expect(shown(), 'the way out was a mistake').toEqual(['101A', undefined]);
  // The visit now names the gate as approver, so only the name can point to a resident. One that
  // matches is found; one that doesn't falls back to the gate.
  for (const [approvedByName, approver] of [
    [ana.fullName, 'Ana'],
    ['Somebody who has moved out', 'Caio'],
  ]) {
    form.takeVisit(new Access({ ...visit, approvedBy: caio._id, approvedByName }));
    // Taken and undone at once: the second leave must still find the last approver.
    form.takeLeave()();
    form.takeLeave();
    expect(shown(), 'with a key of the gate').toEqual(['101A', approver]);
  }
  form.takeVisit(undefined);
  expect(shown()).toEqual([undefined, 'Caio']);
  // Does nothing yet, as the gate is still the approver. The visit then clears that choice, and
  // access() has to fall back on the last approver.
  form.takeLeave();
  form.takeVisit(visit);
  expect(form.access(), 'the visit came after the tap').toMatchObject({ residence: 'r', approvedBy: 'Ana' });
  form.takeVisit(undefined);
  // A unit chosen by hand: the visit is ignored, so the way out finds no last approver either.
  form.setResidence({ _id: 'other', identification: '202B', users: [bruno] });
  form.takeVisit(visit);
  form.takeLeave();
  expect(shown()).toEqual(['202B', undefined]);
});

it('lets nobody in on behalf of a resident who expects somebody else', () => {
  const form = new AccessForm(caio);
  form.takeLiberation(new GateOccurrence({ createdBy: bruno, residence: unit, condoContacts: ['one', 'two'] }));
  form.setVisitor(new CondoContact('two'));
  expect(form.access()).toMatchObject({ source: 'OCCURRENCE', approvedBy: 'Bruno' });
  // Not among the guests, so the liberation is dropped. The unit stays, which is why the approver
  // becomes null and not the gate.
  form.setVisitor(new CondoContact('other'));
  expect(form.group.value.approvedBy).toBeNull();
});

it("doesn't send one visitor in by the car of another", () => {
  const form = new AccessForm(caio);
  const [one, other] = ['one', 'other'].map((_id) => new CondoContact({ _id, condoVehicles: [{ _id: `car of ${_id}` }] }));
  form.setVisitor(one);
  form.group.controls.vehicle.setValue(one.condoVehicles[0]);
  // Choosing the same visitor again must keep the car; only a visitor who lacks it clears it.
  form.setVisitor(one);
  expect(form.access()).toMatchObject({ condoVehicle: 'car of one' });
  form.setVisitor(other);
  expect(form.deviceRequest()).toMatchObject({ condoContactId: 'other', condoVehicleId: undefined });
});
