/*
 * Fills the demo condo with requests for access devices and with a log of passes at its gates.
 * Both go through small helpers, ask and pass, which turn a day count and a flat's name into a
 * dated record. Cars are looked up among the stored vehicles, so those have to be inserted before
 * seedDevices runs.
 */
import { localNow } from '../engine/days';
import { deviceRequests } from '../records/device-requests';
import { type Device, hardwareEvents } from '../records/hardware-events';
import { vehicles } from '../records/vehicles';
import type { Cast } from './posts';

/** What residents have asked for to open the gates with, and what the readers there have reported. */
export function seedDevices({ aurora, ana, gil, caio, bruno, carla, neighbours, flat }: Cast): void {
  const now = localNow();
  /** The app's list begins with this year: early in January all of them are young. */
  const oldest = Math.min(21 * 24 * 60, now.diff(now.startOf('year'), 'minute'));
  // Skips bicycles, since 101A has one beside its car. A flat with no other vehicle gives
  // undefined.
  const carOf = (unit: string): string | undefined => vehicles.by('residence', flat(unit)).find(({ type }) => type !== 'BICYCLE')?._id;

  // Day counts are scaled so that 21 days fit into oldest. With the full 30,240 minutes, day 20
  // lands 20.05 days back; at noon on 3 January there are only 3,600 minutes, and it lands about
  // 3,437 minutes back. The extra 0.05 keeps day 0 in the past. The values come last, so they can
  // replace a default.
  const ask = (days: number, unit: string, user: string, type: Device, values: Parameters<typeof deviceRequests.insert>[0] = {}): void =>
    void deviceRequests.insert({
      condo: aurora,
      residence: flat(unit),
      user,
      type,
      createdBy: user,
      createdAt: now.subtract(((days + 0.05) / 21) * oldest, 'minute').toISOString(),
      ...values,
    });
  const decided = (requestStatus: 'APPROVED' | 'REJECTED', by: string, requestStatusDescription = '') => ({
    ...{ requestStatus, requestStatusDescription, requestStatusUpdatedBy: by },
  });
  ask(20, '101A', ana, 'CT', { quantity: 2, ...decided('APPROVED', gil, 'Retire na administração') });
  ask(16, '202B', carla, 'RF', { ...decided('REJECTED', ana, 'O portão novo só abre por tag'), condoVehicle: carOf('202B') });
  ask(11, '102A', neighbours[1]!, 'BM', decided('APPROVED', caio));
  ask(9, '103A', neighbours[2]!, 'TP', { condoVehicle: carOf('103A'), requestDescription: 'A tag antiga parou de funcionar.' });
  ask(5, '104A', neighbours[3]!, 'FACIAL', decided('APPROVED', gil));
  ask(2, '202B', carla, 'TP', { condoVehicle: carOf('202B') });
  ask(0, '101A', bruno, 'CT', { quantity: 2, requestDescription: 'Para minha filha e a babá.' });

  const pass = (days: number, time: string, unit: string, user: string, way: 'car' | 'face' | 'card'): void => {
    const [hour, minute, second] = time.split(':').map(Number) as [number, number, number];
    const moment = now.subtract(days, 'day').hour(hour).minute(minute).second(second);
    // Leaves out what is still to come today: at 10:00 the round for day 0 adds only the passes of
    // 07:12:08 and 08:31:45.
    if (moment.isAfter(now)) return;
    hardwareEvents.insert({
      condo: aurora,
      residence: flat(unit),
      user,
      eventType: 'RESIDENT',
      label: 'Acesso liberado',
      createdAt: moment.toISOString(),
      ...{
        car: { deviceType: 'TP', serial: '00A4F1C7', local: 'Portão da garagem', vehicle: carOf(unit) } as const,
        face: { deviceType: 'FACIAL', serial: '0000214', local: 'Portão social' } as const,
        card: { deviceType: 'CT', serial: '0071823', local: 'Portão social' } as const,
      }[way],
    });
  };
  for (let days = 12; days >= 0; days--) {
    pass(days, '07:12:08', '101A', bruno, 'car');
    pass(days, '08:31:45', '202B', carla, 'face');
    pass(days, '12:40:19', '101A', ana, 'card');
    pass(days, '18:52:33', '101A', bruno, 'car');
  }
}
