import type { Context } from '../engine/context';
import { checkPast } from '../engine/days';
import { forbidden } from '../engine/failure';
import { notify } from '../engine/notify';
import { has, MANAGERS, peopleOf, resident, type Rights, STAFF, unitsOf } from '../engine/rights';
import { fullName } from '../engine/text';
import { wordsOf } from '../records/condos';
import type { News } from '../records/notifications';
import { type Residence, residences } from '../records/residences';
import type { User } from '../records/users';

const writers: Rights = [...MANAGERS, resident];

/** What the registers of the condo's households share: their paths, and who reads and writes them. */
export const household = (name: string) => ({
  paths: [`condos/:condo/${name}`, `condos/:condo/residences/:residence/${name}`],
  rights: { list: [...STAFF, resident], create: writers, update: writers, remove: writers },
});

/** The person's units in that condo. */
export const unitsIn = (condo: string | undefined, user: User): Residence[] =>
  unitsOf(user)
    .map((id) => residences.get(id)!)
    .filter((unit) => unit.condo === condo);

/** The switches of a unit for the ways in which its people open doors, with what their refusal calls them. */
const WAYS = { residentCanUseQRCode: 'o QR Code de acesso', residentCanUseVirtualKey: 'chaves virtuais' };
type Way = keyof typeof WAYS;

/**
 * Whether the management lets the person open doors in this way, which it turns off unit by unit. Who has none there may
 * too, but not whoever has given theirs up.
 */
export function opensDoors(user: User, condo: string | undefined, way: Way): boolean {
  if (has(user, condo, ...MANAGERS)) return true;
  const units = unitsIn(condo, user);
  return units.length > 0 ? units.some(({ params }) => params?.[way]) : !user.condosMovedOut.includes(condo!);
}

/** Refuses a person who may not: they read it at the gate. */
export function needsDoors(user: User, condo: string, way: Way): void {
  if (!opensDoors(user, condo, way))
    throw forbidden(`Sem permissão: sua conta não está liberada para usar ${WAYS[way]}. Procure a administração.`);
}

/** The managers hear of what residents register. */
export function announce(ctx: Context, type: News, heading: string, what: string, residence: string | undefined): void {
  const unit = residences.get(residence);
  if (!unit || ctx.is(...MANAGERS)) return;
  notify(type, ctx.condo._id, peopleOf(ctx.condo._id, ...MANAGERS), {
    heading,
    message: `${fullName(ctx.user)} cadastrou ${what} na(o) ${wordsOf(ctx.condo).residence} "${unit.identification}"`,
    residence: unit._id,
    createdBy: ctx.user._id,
  });
}

export function checkBirth({ condo }: Context, { birthDate }: { birthDate?: string }): void {
  checkPast('birthDate', birthDate, condo.timeZone);
}
