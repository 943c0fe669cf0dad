import type { FastifyInstance } from 'fastify';
import { spend } from '../engine/allowance';
import { Failure, forbidden, notFound } from '../engine/failure';
import { fullName } from '../engine/text';
import { type Condo, condos, type Receiver, wordsOf } from '../records/condos';
import { hardwareEvents } from '../records/hardware-events';
import { occurrences } from '../records/occurrences';
import type { User } from '../records/person';
import { unitsOf } from '../records/residences';
import { has, MEMBERS } from '../records/roles';
import { forget } from '../serving/notify';
import { route } from '../serving/resource';
import type { Right } from '../serving/rights';
import { needsDoors, unitsIn } from './household';
import { condosOf } from './links';

export const receiversOf = ({ linear }: Condo): Receiver[] => linear!['receivers'] as Receiver[];

/** Writes down that a code has opened a door for the person, as an entry of their unit there. */
export function letIn(user: User, condo: string, { name: local }: Receiver = {}): void {
  const residence = unitsIn(condo, user)[0]?._id;
  const event = { eventType: 'RESIDENT', label: 'Acesso liberado', deviceType: 'QR', local } as const;
  hardwareEvents.insert({ ...event, condo, residence, user: user._id, createdBy: user._id });
}

const printsCodes = ({ linear, hardwareParams }: Condo): boolean => !!linear?.enabled && !!hardwareParams?.['residentPrintedQrCode'];

/** Milliseconds for which somebody holds the phone to a code again, because the answer got lost. */
const TRYING = 10 * 60_000;

const memberAtHome: Right = ({ user }) => has(user, user.defaultCondo, ...MEMBERS);

/** What residents do by reading a code: they take a parcel from the gate, or open a door. */
export function serveQrCodes(app: FastifyInstance): void {
  // The app knows both refusals by their whole text.
  route(app, 'PUT', 'condos/:condo/package/:id/close/qrcode', {
    rights: MEMBERS,
    run: (ctx) => {
      const { user, params } = ctx;
      const parcel = occurrences.get(params['id']);
      // Who has homes in two condos stands at the gate of one, while the app may still show the other.
      if (parcel?.subType !== 'DELIVERY' || !has(user, parcel.condo, ...MEMBERS)) throw notFound();
      const units = unitsOf(user, parcel);
      if (!parcel.viewers?.residences?.some((unit) => units.includes(unit))) {
        throw forbidden('The package does not belong to user residence');
      }
      if (parcel.status !== 'OPENED') {
        const isSentAgain = parcel.updatedBy === user._id && Date.now() - Date.parse(parcel.updatedAt!) < TRYING;
        if (parcel.status === 'CLOSED' && isSentAgain) return;
        throw new Failure(409, 'The package has already been closed');
      }
      occurrences.set(parcel._id, {
        status: 'CLOSED',
        receivedBy: fullName(user),
        updatedBy: user._id,
        updatedAt: new Date().toISOString(),
      });
      void forget(parcel._id);
    },
  });

  // People read these refusals as they are.
  route(app, 'PUT', 'qr-code/resident', {
    rights: [memberAtHome],
    run: (ctx) => {
      const { user } = ctx;
      const serial = ctx.text('serial');
      // Whoever has tried out too many learns of no further one whether it's right.
      spend(user._id, 'codes', 1, 'Muitos códigos errados por hoje. Procure a portaria.');
      const doorOf = (condo: Condo) => (printsCodes(condo) ? receiversOf(condo).find((one) => one.serial === serial) : undefined);
      const home = condos.get(user.defaultCondo)!;
      // Whoever belongs to several condos may stand before a door of another one than the service takes for theirs.
      const others = condosOf(user).filter((id) => has(user, id, ...MEMBERS));
      const condo = [home, ...others.map((id) => condos.get(id)!)].find(doorOf);
      const { place } = wordsOf(home);
      if (!condo && !printsCodes(home)) throw forbidden(`Este(a) ${place} não usa códigos impressos.`);
      if (!condo) throw new Failure(404, `Este código não é deste(a) ${place}.`);
      spend(user._id, 'codes', -1);
      needsDoors(user, condo._id, 'residentCanUseQRCode');
      letIn(user, condo._id, doorOf(condo));
    },
  });
}
