import { fullName } from '../engine/text';
import { type Condo, condos, wordsOf } from '../records/condos';
import type { News } from '../records/notifications';
import { isNewTo, type User } from '../records/person';
import { residences } from '../records/residences';
import { MANAGERS } from '../records/roles';
import { peopleOf } from '../records/users';
import type { Context } from '../serving/context';
import { forget, notify } from '../serving/notify';

/* What people hear of those who come and go among them. */

/** Whom a notification is about. */
const cardOf = ({ _id, firstName, lastName }: User): Pick<User, '_id' | 'firstName' | 'lastName'> => ({ _id, firstName, lastName });

/** Tells the condo's people of a change among them. */
export function tellOfMember(ctx: Context, type: News, person: User, heading: string, message: string, recipients: string[]): void {
  notify(type, ctx.condo._id, recipients, {
    heading,
    message,
    createdBy: ctx.user._id,
    condoUser: cardOf(person),
  });
}

/** @param person as they were there */
export function tellOfLeaving(ctx: Context, person: User, others: string[]): void {
  const { _id, name } = ctx.condo;
  const message = `${fullName(person)} não faz mais parte de ${name}`;
  tellOfMember(ctx, 'USER-REMOVED', person, 'Usuário removido', message, isNewTo(person, _id) ? others : [...others, person._id]);
}

/**
 * The management hears who asks to come into the condo.
 *
 * @param by who has filed the request
 * @param newcomer who has joined the management since, and alone hears of it, without a banner
 */
export function tellOfWish({ _id, name }: Condo, person: User, by: string, newcomer?: string): void {
  notify('USER-NEW-CONDO-REQUESTER', _id, newcomer ? [newcomer] : peopleOf(_id, ...MANAGERS), {
    heading: 'Nova solicitação de acesso',
    message: `${fullName(person)} está solicitando acesso a ${name}`,
    createdBy: by,
    condoUser: cardOf(person),
    banner: newcomer && '',
  });
}

/** The management and the owner hear who asks to live in a unit; `by` and `newcomer` are as above. */
export function tellOfRequest(unit: string, person: User, by: string, newcomer?: string): void {
  const { condo, identification, voter } = residences.get(unit)!;
  const everybody = [...peopleOf(condo!, ...MANAGERS), ...(voter ? [voter] : [])];
  notify('USER-NEW-RESIDENCE-REQUESTER', condo!, newcomer ? [newcomer] : everybody, {
    heading: 'Nova solicitação de acesso',
    message: `${fullName(person)} está solicitando acesso à(ao) ${wordsOf(condos.get(condo)!).residence} "${identification}"`,
    residence: unit,
    createdBy: by,
    condoUser: cardOf(person),
    banner: newcomer && '',
  });
}

/** Once one of them has answered it, a request is no news for the others any more. Without a unit, it was for the condo. */
export function forgetRequest(condo: string, person: string, unit?: string): void {
  const type = unit ? 'USER-NEW-RESIDENCE-REQUESTER' : 'USER-NEW-CONDO-REQUESTER';
  void forget(person, (one) => one.type === type && one.condo === condo && one.residence === unit);
}

/** Whom the management sends away waits for no answer any more, from the condo or from one of its units. */
export function forgetRequests(condo: string, person: string): void {
  void forget(person, (one) => one.condo === condo && /^USER-NEW-.*-REQUESTER$/.test(one.type ?? ''));
}
