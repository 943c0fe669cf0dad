/*
 * Fills the gate's log with entries and exits placed relative to today, so the demonstration looks
 * recent whenever it is seeded. Guests are picked by their position in the cast's list, and each
 * record copies the contact's type and the approver's full name. One helper writes a single
 * passage and another pairs an entry with its exit. The contacts and users must be stored
 * beforehand, as both are looked up here.
 */
import { localNow } from '../engine/days';
import { type Access, accesses } from '../resources/accesses';
import { contacts } from '../records/contacts';
import { users } from '../records/users';
import { fullName } from '../engine/text';
import type { Cast } from './posts';

/** Who came and went at the gate during the last weeks. */
export function seedAccesses({ aurora, caio, bruno, carla, flat, guests }: Cast): void {
  const pass = (
    days: number,
    time: string,
    way: 'inDate' | 'outDate',
    guest: number,
    approver: string,
    values: Partial<Access> = {},
  ): void => {
    const [hour, minute, second] = time.split(':').map(Number) as [number, number, number];
    const moment = localNow().subtract(days, 'day').hour(hour).minute(minute).second(second).millisecond(0).toISOString();
    // Both are UTC strings of the same form, so comparing text compares time. Seeding at 00:10
    // keeps today's entry of 00:05 but drops the exit of 00:20.
    if (moment > new Date().toISOString()) return;
    const { _id: condoContact, type } = contacts.get(guests[guest])!;
    accesses.insert({
      condo: aurora,
      createdBy: caio,
      createdAt: moment,
      [way]: moment,
      condoContact,
      type,
      approvedBy: approver,
      approvedByName: fullName(users.get(approver)!),
      ...values,
    });
  };
  // A stay is two records that share guest, approver and extra values.
  const visit = (days: number, from: string, until: string, ...more: [guest: number, approver: string, values?: Partial<Access>]): void => {
    pass(days, from, 'inDate', ...more);
    pass(days, until, 'outDate', ...more);
  };

  const [home, other] = [flat('101A'), flat('202B')];
  const [van] = contacts.get(guests[0])!.condoVehicles;
  // Gives visits 14 and 12 days ago, then 7 and 5 days ago.
  for (const week of [2, 1]) {
    visit(week * 7, '08:05:12', '16:40:31', 1, carla, { residence: other });
    visit(week * 7 - 2, '09:30:47', '11:15:05', 4, caio, { obs: 'Poda do jardim da entrada.' });
  }
  visit(9, '13:10:20', '15:55:02', 0, carla, { residence: other, condoVehicle: van, obs: 'Orçamento da cozinha.' });
  visit(4, '10:02:33', '10:09:58', 2, caio);
  visit(1, '19:04:10', '22:48:37', 7, bruno, { residence: home, source: 'OCCURRENCE', place: 'Portão social' });
  visit(1, '19:20:55', '22:48:59', 8, bruno, { residence: home, source: 'OCCURRENCE' });
  pass(1, '19:21:30', 'inDate', 6, bruno, { residence: home, status: 'CANCELED' });
  visit(0, '00:05:00', '00:20:00', 10, bruno, { residence: home });
}
