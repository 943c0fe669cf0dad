import { Failure } from '../engine/failure';
import { without } from '../engine/lists';
import { fullName } from '../engine/text';
import { condos } from '../records/condos';
import type { News } from '../records/notifications';
import { hasEntered, type User } from '../records/person';
import { reservations, statusOf } from '../records/reservations';
import { residences } from '../records/residences';
import { has, MANAGERS, MEMBERS, type Role, WORKERS } from '../records/roles';
import { peopleOf, users } from '../records/users';
import type { Context } from '../serving/context';
import type { Action } from '../serving/resource';
import { leaveCondo, placeIn } from './links';
import { forgetRequests, tellOfLeaving, tellOfMember, tellOfRequest, tellOfWish } from './member-news';
import { tellOfBooking } from './reservations';

/** A post in the condo: its list, and what the people there hear when somebody gets it or loses it. */
interface Post {
  list: 'condosAdmin' | 'condosGatekeeper' | 'condosJanitor';
  given?: [type: News, heading: string, text: string];
  taken?: [type: News, heading: string, text: string];
}
export const ADMIN: Post = {
  list: 'condosAdmin',
  given: ['USER-NEW-CONDO-ADMIN', 'Novo administrador', 'agora é administrador(a)'],
  taken: ['USER-REMOVED-CONDO-ADMIN', 'Administrador removido', 'não é mais administrador(a)'],
};
export const GATEKEEPER: Post = {
  list: 'condosGatekeeper',
  given: ['USER-NEW-CONDO-GATEKEEPER', 'Novo porteiro', 'agora é porteiro(a)'],
  taken: ['USER-REMOVED-CONDO-GATEKEEPER', 'Porteiro removido', 'não é mais porteiro(a)'],
};
export const JANITOR: Post = { list: 'condosJanitor' };

function tellPost(ctx: Context, person: User, event: Post['given']): void {
  const people = peopleOf(ctx.condo._id, ...MEMBERS);
  if (event) tellOfMember(ctx, event[0], person, event[1], `${fullName(person)} ${event[2]} de ${ctx.condo.name}`, people);
}

/**
 * Whoever gets a post hears of what waits for an answer there: those who were told at the time may all have left.
 *
 * @param before the person with the post that they had until now, in which they have heard of it
 */
export function tellOfOpenRequests(condo: string, id: string, before?: User): void {
  const isNewAmong = (roles: readonly Role[]): boolean => has(users.get(id)!, condo, ...roles) && !(before && has(before, condo, ...roles));
  if (isNewAmong(WORKERS)) {
    for (const booking of reservations.by('condo', condo))
      if (statusOf(booking) === 'PENDING') tellOfBooking('RESERVATION-CREATED', 'Nova reserva', booking, [id], booking.createdBy, '');
  }
  if (!isNewAmong(MANAGERS)) return;
  for (const waiting of peopleOf(condo, 'REQUESTER')) tellOfWish(condos.get(condo)!, users.get(waiting)!, waiting, id);
  for (const { _id, requesters } of residences.by('condo', condo))
    for (const waiting of requesters) tellOfRequest(_id, users.get(waiting)!, waiting, id);
}

export const give = ({ list, given }: Post): Action<User> => ({
  rights: MANAGERS,
  run: (ctx, person) => {
    if (person[list].includes(ctx.condo._id)) return;
    placeIn(ctx.condo._id, person._id, list);
    tellPost(ctx, person, given);
    tellOfOpenRequests(ctx.condo._id, person._id, person);
  },
});

export const take = ({ list, taken }: Post): Action<User> => ({
  rights: MANAGERS,
  run: (ctx, person) => {
    if (!person[list].includes(ctx.condo._id)) return;
    // Only an administrator hands over the síndico's post.
    if (list === 'condosAdmin' && person.condosOwner.includes(ctx.condo._id))
      throw new Failure(403, 'OWNER_IS_ADMIN: hand over the post of the síndico first');
    // An administrator goes on as a resident; those who worked here leave, but for the síndico.
    if (list === 'condosAdmin') placeIn(ctx.condo._id, person._id, 'condos');
    else if (person.condosOwner.includes(ctx.condo._id)) users.set(person._id, { [list]: without(person[list], ctx.condo._id) });
    else {
      leaveCondo(ctx.condo._id, person._id);
      forgetRequests(ctx.condo._id, person._id);
      // Their app goes home, or to another condo, whatever stood open.
      tellOfLeaving(ctx, person, []);
    }
    tellPost(ctx, person, taken);
  },
});

/** Whether somebody with a post hands it over before they go: who got it unasked, or is the last one there, leaves as they are. */
export const owesPost = (person: User, condo: string): boolean => hasEntered(person, condo) && peopleOf(condo, ...MEMBERS).length > 1;

/** There is one síndico: whoever held the post goes on as a resident. */
export function handOver(ctx: Context, person: User): void {
  const { _id, name } = ctx.condo;
  if (person.condosOwner.includes(_id)) return;
  // Who hasn't taken part yet can't hold the post alone: they may never have heard of it, or may leave at once.
  const isReached = !person.mustActivate && hasEntered(person, _id);
  for (const former of peopleOf(_id, 'OWNER')) placeIn(_id, former, isReached ? 'condos' : 'condosAdmin', []);
  // Both posts, as whoever founded the condo: that's who may hand over.
  placeIn(_id, person._id, 'condosOwner');
  placeIn(_id, person._id, 'condosAdmin');
  tellOfMember(
    ctx,
    'USER-NEW-CONDO-OWNER',
    person,
    'Novo síndico',
    `${fullName(person)} agora é síndico(a) de ${name}`,
    peopleOf(_id, ...MEMBERS),
  );
  tellOfOpenRequests(_id, person._id, person);
}
