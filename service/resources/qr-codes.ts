import type { FastifyInstance } from 'fastify';
import { Failure, forbidden, notFound } from '../engine/failure';
import { route } from '../engine/resource';
import { has, MEMBERS, type Right, unitsOf } from '../engine/rights';
import { fullName } from '../engine/text';
import { condos, wordsOf } from '../records/condos';
import { hardwareEvents } from '../records/hardware-events';
import { occurrences } from '../records/occurrences';
import { residences } from '../records/residences';
import { announceRecord } from './occurrences';

/** What stands at a door and has a printed code; `linear.receivers` of the condo lists them. */
interface Receiver {
  serial?: string;
  name?: string;
}

const memberAtHome: Right = ({ user }) => has(user, user.defaultCondo, ...MEMBERS);

/** What residents do by reading a code: they take a parcel from the gate, or open a door. */
export function serveQrCodes(app: FastifyInstance): void {
  // The app knows both refusals by their whole text.
  route(app, 'PUT', 'condos/:condo/package/:id/close/qrcode', {
    rights: MEMBERS,
    run: (ctx) => {
      const { user, condo, params } = ctx;
      const parcel = occurrences.get(params['id']);
      if (parcel?.condo !== condo._id || parcel.subType !== 'DELIVERY') throw notFound();
      const units = unitsOf(user);
      if (!parcel.viewers?.residences?.some((unit) => units.includes(unit))) {
        throw forbidden('The package does not belong to user residence');
      }
      if (parcel.status !== 'OPENED') throw new Failure(409, 'The package has already been closed');
      occurrences.set(parcel._id, {
        status: 'CLOSED',
        receivedBy: fullName(user),
        updatedBy: user._id,
        updatedAt: new Date().toISOString(),
      });
      announceRecord(ctx, parcel);
    },
  });

  // People read these refusals as they are.
  route(app, 'PUT', 'qr-code/resident', {
    rights: [memberAtHome],
    run: (ctx) => {
      const home = condos.get(ctx.user.defaultCondo)!;
      const { _id: condo, linear, hardwareParams } = home;
      const { place } = wordsOf(home);
      if (!linear?.enabled || !hardwareParams?.['residentPrintedQrCode']) throw forbidden(`Este(a) ${place} não usa códigos impressos.`);
      const serial = ctx.text('serial');
      const receiver = (linear['receivers'] as Receiver[]).find((one) => one.serial === serial);
      if (!receiver) throw new Failure(404, `Este código não é deste(a) ${place}.`);
      const residence = unitsOf(ctx.user).find((unit) => residences.get(unit)?.condo === condo);
      hardwareEvents.insert({ condo, residence, user: ctx.user._id, createdBy: ctx.user._id, eventType: 'RESIDENT', label: receiver.name });
    },
  });
}
