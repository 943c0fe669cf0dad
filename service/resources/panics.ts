import type { FastifyInstance } from 'fastify';
import { route } from '../engine/resource';
import { type Right, WORKERS } from '../engine/rights';
import { hardwareEvents } from '../records/hardware-events';
import type { User } from '../records/users';
import { unitsIn } from './household';

/** The person's unit in the condo whose residents may raise the alarm. */
const unitWithAlarm = (user: User, condo: string): string | undefined =>
  unitsIn(condo, user).find(({ params }) => params?.residentCanUsePanicEvent)?._id;

const residentWithAlarm: Right = (ctx) => ctx.is('USER') && !!unitWithAlarm(ctx.user, ctx.condo._id);

export function servePanics(app: FastifyInstance): void {
  route(app, 'POST', 'panics/:condo', {
    rights: [...WORKERS, residentWithAlarm],
    run: (ctx) => {
      const { user, condo } = ctx;
      ctx.needs('panicButton');
      hardwareEvents.insert({
        condo: condo._id,
        residence: unitWithAlarm(user, condo._id),
        user: user._id,
        createdBy: user._id,
        eventType: 'PANIC',
        label: 'Botão de pânico',
      });
    },
  });
}
