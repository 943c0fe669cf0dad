import { checkPast } from '../engine/days';
import { forbidden } from '../engine/failure';
import { fullName } from '../engine/text';
import { wordsOf } from '../records/condos';
import type { News } from '../records/notifications';
import type { User } from '../records/person';
import { DOORS, type Residence, residences, unitsOf } from '../records/residences';
import { has, MANAGERS, STAFF, WORKERS } from '../records/roles';
import { peopleOf } from '../records/users';
import type { Context } from '../serving/context';
import { notify } from '../serving/notify';
import { resident, type Rights } from '../serving/rights';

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

type Door = keyof typeof DOORS;

/**
 * Whether the management lets the person open doors in this way, which it turns off unit by unit. Who works there may, and
 * who has no unit there, but not whoever has given theirs up.
 */
export function opensDoors(user: User, condo: string | undefined, way: Door): boolean {
  if (has(user, condo, ...WORKERS)) return true;
  const units = unitsIn(condo, user);
  return units.length > 0 ? units.some(({ params }) => params?.[way]) : !hasMovedOut(user, condo!);
}

/** Earlier versions took no note of it: there, only a home that still stands empty tells who has left. */
const hasMovedOut = ({ _id, condosMovedOut }: User, condo: string): boolean =>
  condosMovedOut.includes(condo) || residences.by('condo', condo).some(({ vacated }) => vacated?.by === _id);

/** The switches of a home that a person registers themself: it opens no door that was shut to them before. */
export const doorsOf = (user: User, condo: string): Residence['params'] =>
  Object.fromEntries(Object.keys(DOORS).map((way) => [way, opensDoors(user, condo, way as Door)]));

/** The ways to open doors by phone, as their refusal calls them. */
const WAYS = { residentCanUseQRCode: 'o QR Code de acesso', residentCanUseVirtualKey: 'chaves virtuais' };

/** Refuses a person who may not: they read it at the gate. */
export function needsDoors(user: User, condo: string, way: keyof typeof WAYS): void {
  if (!opensDoors(user, condo, way))
    throw forbidden(`Sem permissão: sua conta não está liberada para usar ${WAYS[way]}. Procure a administração.`);
}

/** The managers hear of what residents register. */
export function announce(ctx: Context, type: News, heading: string, what: string, entry: { _id: string; residence?: string }): void {
  const unit = residences.get(entry.residence);
  if (!unit || ctx.is(...MANAGERS)) return;
  notify(type, ctx.condo._id, peopleOf(ctx.condo._id, ...MANAGERS), {
    heading,
    message: `${fullName(ctx.user)} cadastrou ${what} na(o) ${wordsOf(ctx.condo).residence} "${unit.identification}"`,
    residence: unit._id,
    subject: entry._id,
    createdBy: ctx.user._id,
  });
}

export function checkBirth({ condo }: Context, { birthDate }: { birthDate?: string }): void {
  checkPast('birthDate', birthDate, condo.timeZone);
}
