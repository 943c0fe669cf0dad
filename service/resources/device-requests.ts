/*
 * Lets residents ask for access devices and lets workers or the requester settle each request.
 * Three sets of routes work on the same collection and share one feature, order and check: one for
 * the whole condo, one for a unit, and one that moves a request to the unit in its path.
 * Corrections and decisions both pass through checkPending, so once a decision has stored another
 * status the request can be neither changed nor decided again here. Creations and decisions end in
 * a notification whose subject is the request.
 */
import type { FastifyInstance } from 'fastify';
import { badRequest, closed } from '../engine/failure';
import { text, type Values } from '../engine/fields';
import { fullName } from '../engine/text';
import { type DeviceRequest, deviceRequests } from '../records/device-requests';
import { DEVICES } from '../records/hardware-events';
import { peopleIn, residences } from '../records/residences';
import { MANAGERS, WORKERS } from '../records/roles';
import { peopleOf } from '../records/users';
import { vehicles } from '../records/vehicles';
import type { Context } from '../serving/context';
import { forget, notify, readersOf } from '../serving/notify';
import { type Action, serve } from '../serving/resource';
import { author, resident, type Rights } from '../serving/rights';

/** Devices in one request: an office with more people than that asks twice. */
const MOST = 100;

function checkPending(request: DeviceRequest): void {
  if (request.requestStatus !== 'PENDING') throw closed();
}

/**
 * Judges the stored request with the sent values laid over it, so a correction may send just what
 * changes. On creation there is no stored request, and the pending check falls away.
 */
function check(_ctx: Context, values: Partial<Values<typeof deviceRequests.fields>>, request?: DeviceRequest): void {
  if (request) checkPending(request);
  const { residence, type, quantity, user } = { ...request, ...values };
  // A creation with a residence counts as moved too, so its user is checked below even though
  // nothing was stored before.
  const isMoved = residence !== request?.residence;
  // The vehicle of the former unit doesn't go along.
  if (isMoved) values.condoVehicle ??= undefined;
  if (!type) throw badRequest('"type" is missing');
  // Both ends are allowed: 1 and 100 pass, while 0, 101, 1.5 and a missing quantity don't.
  if (!Number.isInteger(quantity) || quantity! < 1 || quantity! > MOST) throw badRequest(`"quantity" must lie between 1 and ${MOST}`);
  // A correction that touches neither unit nor user skips this, so a request stays editable after
  // its user has left the unit. A move without a new user tests the stored one against the new
  // unit.
  if ((isMoved || 'user' in values) && !peopleIn(residence).includes(user ?? '')) throw badRequest('"user" is of another residence');
  if (values.condoVehicle && vehicles.get(values.condoVehicle)?.residence !== residence)
    throw badRequest('"condoVehicle" is of another residence');
}

/** What a notification says of a request: `2 × Cartão ou chaveiro (101A)`. */
const summary = ({ quantity, type, residence }: DeviceRequest): string =>
  `${quantity} × ${DEVICES[type!]} (${residences.get(residence)?.identification})`;

/**
 * Builds the action for one outcome. All refusals come before the write, so a failed decision
 * leaves the request as it was and notifies nobody.
 */
const decide = (
  requestStatus: 'APPROVED' | 'REJECTED' | 'CANCELED',
  heading: string,
  rights: Rights<DeviceRequest>,
): Action<DeviceRequest> => ({
  rights,
  run: (ctx, request) => {
    const { requestStatusDescription: reason = '' } = ctx.cast({ requestStatusDescription: text() });
    checkPending(request);
    // An approval may go without a reason; a rejection or cancellation may not.
    if (!reason && requestStatus !== 'APPROVED') throw badRequest('"requestStatusDescription" is missing');
    const by = ctx.user._id;
    deviceRequests.set(request._id, {
      requestStatus,
      requestStatusDescription: reason,
      requestStatusUpdatedBy: by,
      updatedBy: by,
      updatedAt: new Date().toISOString(),
    });
    // Called before notify, whose notification carries the same id as its subject.
    void forget(request._id);
    const people = [request.createdBy, request.user];
    notify('DEVICE-REQUEST-DECIDED', ctx.condo._id, readersOf(deviceRequests, request, people), {
      heading,
      message: summary(request) + (reason && `: ${reason}`),
      subject: request._id,
      createdBy: by,
    });
  },
});

const cancel = (rights: Rights<DeviceRequest>) => decide('CANCELED', 'Solicitação cancelada', rights);

export function serveDeviceRequests(app: FastifyInstance): void {
  const shared = { collection: deviceRequests, feature: 'deviceAccessRequest', order: '-createdAt', check } as const;

  serve(app, {
    ...shared,
    paths: 'condos/:condo/device-requests',
    rights: { list: WORKERS, update: WORKERS },
    actions: {
      'PUT :id/approve': decide('APPROVED', 'Solicitação aprovada', WORKERS),
      'PUT :id/reject': decide('REJECTED', 'Solicitação recusada', WORKERS),
      'PUT :id/cancel': cancel(WORKERS),
    },
  });

  serve(app, {
    ...shared,
    paths: 'condos/:condo/residences/:residence/device-requests',
    rights: { list: [resident], create: [...WORKERS, resident] },
    givesWay: () => true,
    // Managers are the ones told of new requests, so one made by a manager is announced to nobody.
    created: (ctx, request) => {
      if (ctx.is(...MANAGERS)) return;
      notify('DEVICE-REQUEST-NEW', ctx.condo._id, peopleOf(ctx.condo._id, ...MANAGERS), {
        heading: 'Nova solicitação de dispositivo',
        message: `${fullName(ctx.user)}: ${summary(request)}`,
        subject: request._id,
        createdBy: ctx.user._id,
      });
    },
    actions: { 'PUT :id/cancel': cancel([author]) },
  });

  serve(app, {
    ...shared,
    // It names the unit to which the request is to belong from now on.
    paths: 'condos/:condo/residences/:unit/device-requests',
    rights: { update: [author] },
    // The unit of the path replaces whatever residence the body names, and must be set before
    // check runs, which compares it with the stored one to notice the move.
    check: (ctx, values, request) => {
      values.residence = ctx.find(residences, ctx.params['unit'])._id;
      check(ctx, values, request);
    },
  });
}
