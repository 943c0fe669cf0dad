/*
 * Serves the route that raises the alarm: it checks the caller, writes a hardware event and then
 * notifies those who work in the condo. A resident's right is judged by the first unit in the
 * order of homesOf, and the entry names that same unit.
 */
import type { FastifyInstance } from 'fastify';
import { fullName } from '../engine/text';
import { hardwareEvents } from '../records/hardware-events';
import type { Residence } from '../records/residences';
import { WORKERS } from '../records/roles';
import { peopleOf } from '../records/users';
import type { Context } from '../serving/context';
import { notify } from '../serving/notify';
import { route } from '../serving/resource';
import type { Right } from '../serving/rights';
import { unitsIn } from './household';

/** The person's units in the condo, first those whose residents may raise the alarm. */
const homesOf = ({ condo, user }: Context): Residence[] =>
  unitsIn(condo._id, user).sort((a, b) => Number(b.params?.residentCanUsePanicEvent) - Number(a.params?.residentCanUsePanicEvent));

/**
 * Only the first unit counts. Without a unit the lookup ends in undefined, which makes this false.
 */
const residentWithAlarm: Right = (ctx) => ctx.is('USER') && !!homesOf(ctx)[0]?.params?.residentCanUsePanicEvent;

export function servePanics(app: FastifyInstance): void {
  route(app, 'POST', 'panics/:condo', {
    rights: [...WORKERS, residentWithAlarm],
    urgent: true,
    run: (ctx) => {
      const { user, condo } = ctx;
      // Stands before the insert, so a refusal here leaves neither an entry nor a notification.
      ctx.needs('panicButton');
      const units = homesOf(ctx);
      // Undefined for staff without a home in the condo; their alarm is written down all the same.
      const residence = units[0]?._id;
      hardwareEvents.insert({
        condo: condo._id,
        residence,
        user: user._id,
        createdBy: user._id,
        eventType: 'PANIC',
        label: 'Botão de pânico',
      });
      // Empty without units, and then the message leaves out the brackets as well.
      const homes = units.map(({ identification }) => identification).join(', ');
      notify('PANIC', condo._id, peopleOf(condo._id, ...WORKERS), {
        heading: 'Botão de pânico',
        message: `${fullName(user)} pediu socorro${homes && ` (${homes})`}`,
        residence,
        createdBy: user._id,
      });
    },
  });
}
