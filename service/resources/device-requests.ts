import type { FastifyInstance } from 'fastify';
import type { Context } from '../engine/context';
import { badRequest, closed } from '../engine/failure';
import { code, number, ref, text, type Values } from '../engine/fields';
import { notify } from '../engine/notify';
import { type Action, serve } from '../engine/resource';
import { author, has, MANAGERS, peopleOf, resident, type Rights, unitsOf, WORKERS } from '../engine/rights';
import { Collection, type RecordOf } from '../engine/store';
import { fullName } from '../engine/text';
import { DEVICES, deviceType } from '../records/hardware-events';
import { peopleIn } from '../records/links';
import { residences } from '../records/residences';
import { vehicles } from '../records/vehicles';

/** Devices in one request: an office with more people than that asks twice. */
const MOST = 100;

const fields = {
  condo: ref('condos', { fixed: true }),
  residence: ref('residences'),
  type: deviceType(),
  quantity: number({ default: 1 }),
  /** Whom the devices are for. */
  user: ref('users'),
  condoVehicle: ref('vehicles'),
  /** The face that the hardware is to know. */
  picture: ref('files'),
  requestDescription: text(),
  requestStatus: code(['PENDING', 'APPROVED', 'REJECTED', 'CANCELED'], { default: 'PENDING', fixed: true }),
  requestStatusDescription: text({ fixed: true }),
  requestStatusUpdatedBy: ref('users', { fixed: true }),
};
type DeviceRequest = RecordOf<typeof fields>;

/** What residents ask of the condo to open its doors and gates with. */
export const deviceRequests = new Collection('device-requests', fields, {
  index: ['condo', 'residence'],
  readable: ({ user }, request) => has(user, request.condo, ...WORKERS) || unitsOf(user, request).includes(request.residence ?? ''),
});

function checkPending(request: DeviceRequest): void {
  if (request.requestStatus !== 'PENDING') throw closed();
}

function check(_ctx: Context, values: Partial<Values<typeof fields>>, request?: DeviceRequest): void {
  if (request) checkPending(request);
  const { residence, type, quantity, user } = { ...request, ...values };
  const isMoved = residence !== request?.residence;
  // The vehicle of the former unit doesn't go along.
  if (isMoved) values.condoVehicle ??= undefined;
  if (!type) throw badRequest('"type" is missing');
  if (!Number.isInteger(quantity) || quantity! < 1 || quantity! > MOST) throw badRequest(`"quantity" must lie between 1 and ${MOST}`);
  if ((isMoved || 'user' in values) && !peopleIn(residence).includes(user ?? '')) throw badRequest('"user" is of another residence');
  if (values.condoVehicle && vehicles.get(values.condoVehicle)?.residence !== residence)
    throw badRequest('"condoVehicle" is of another residence');
}

/** Such as `2 × Cartão ou chaveiro (101A)`. */
const summary = ({ quantity, type, residence }: DeviceRequest): string =>
  `${quantity} × ${DEVICES[type!]} (${residences.get(residence)?.identification})`;

const decide = (
  requestStatus: 'APPROVED' | 'REJECTED' | 'CANCELED',
  heading: string,
  rights: Rights<DeviceRequest>,
): Action<DeviceRequest> => ({
  rights,
  run: (ctx, request) => {
    const { requestStatusDescription: reason = '' } = ctx.cast({ requestStatusDescription: text() });
    checkPending(request);
    if (!reason && requestStatus !== 'APPROVED') throw badRequest('"requestStatusDescription" is missing');
    const by = ctx.user._id;
    deviceRequests.set(request._id, {
      requestStatus,
      requestStatusDescription: reason,
      requestStatusUpdatedBy: by,
      updatedBy: by,
      updatedAt: new Date().toISOString(),
    });
    const people = [request.createdBy, request.user].filter((id) => id !== undefined);
    notify('DEVICE-REQUEST-DECIDED', ctx.condo._id, people, {
      heading,
      message: summary(request) + (reason && `: ${reason}`),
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
    created: (ctx, request) => {
      if (ctx.is(...MANAGERS)) return;
      notify('DEVICE-REQUEST-NEW', ctx.condo._id, peopleOf(ctx.condo._id, ...MANAGERS), {
        heading: 'Nova solicitação de dispositivo',
        message: `${fullName(ctx.user)}: ${summary(request)}`,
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
    check: (ctx, values, request) => {
      values.residence = ctx.find(residences, ctx.params['unit'])._id;
      check(ctx, values, request);
    },
  });
}
