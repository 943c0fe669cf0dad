import { createHash, randomBytes } from 'node:crypto';
import { DAY } from '../engine/days';
import { Failure } from '../engine/failure';
import { code, date, flag, ref } from '../engine/fields';
import { sendMail } from '../engine/mail';
import { type RecordOf, Table } from '../engine/store';
import { fullName } from '../engine/text';
import { condos } from '../records/condos';
import type { User } from '../records/person';
import { belongs } from '../records/roles';
import { users } from '../records/users';

/** Days in which a link works. People follow an invitation when they have time for it. */
const LIFE = { INVITATION: 30, ACTIVATION: 30, RESET: 1 };

const fields = {
  user: ref('users'),
  purpose: code(['INVITATION', 'ACTIVATION', 'RESET']),
  /** The condo of an invitation, which `createdBy` has sent. */
  condo: ref('condos'),
  until: date(),
  used: flag(),
};
export type Link = RecordOf<typeof fields>;

/** Links sent by e-mail, by the hashes of their keys. They stay for a year when they are used or too old: whoever taps one again is led on. */
const links = new Table('keys-sent', fields, { index: ['user'] });

const hash = (key: string): string => createHash('sha256').update(key).digest('hex');

export const linkBy = (key: unknown): Link | undefined => (typeof key === 'string' ? links.get(hash(key)) : undefined);

/** What a tap on the link does: what it was sent for, nothing because that's done, or nothing because it comes too late. */
export function stateOf({ user: id, purpose, used, until }: Link): 'OPEN' | 'DONE' | 'LATE' {
  const user = users.get(id);
  if (used || !user?.email || (user.activated && purpose !== 'RESET')) return 'DONE';
  return until! > new Date().toISOString() ? 'OPEN' : 'LATE';
}

export function openLink(key: unknown): Link {
  const link = linkBy(key);
  if (!link || stateOf(link) !== 'OPEN') throw new Failure(400, 'INVALID_KEY: the key is unknown, used or too old');
  return link;
}

/** A link works once. */
export const redeem = (key: unknown): Link => links.set(openLink(key)._id, { used: true });

/** The links that the person has been sent change nothing from now on. */
export function forgetKeys(user: string): void {
  for (const { _id, used } of links.by('user', user)) if (!used) links.set(_id, { used: true });
}

const TEXTS = {
  INVITATION: ({ condo, createdBy }: Partial<Link>) => {
    const { name = '' } = condos.get(condo) ?? {};
    const sender = fullName(users.get(createdBy)) || 'A administração';
    return {
      subject: `${sender} convidou você para ${name}`,
      text: `${sender} convidou você para fazer parte de ${name} no Quintrel, o aplicativo do condomínio. Para entrar, abra o link abaixo e escolha sua senha. Ele vale por ${LIFE.INVITATION} dias. A administração verá os dados do seu perfil a partir daí.`,
    };
  },
  ACTIVATION: () => ({
    subject: 'Ative sua conta',
    text: `Para ativar sua conta, abra o link abaixo. Ele vale por ${LIFE.ACTIVATION} dias.`,
  }),
  RESET: () => ({
    subject: 'Redefina sua senha',
    text: 'Para escolher uma nova senha, abra o link abaixo. Ele vale por 24 horas. Se você não pediu isso, ignore este e-mail.',
  }),
};

/** Anybody can ask for these mails, and found condos that invite: of one kind, one sender's reach an address so often a day. Their links still work. */
const MOST_A_DAY = 5;

/** Sends a mail with a link of its own; an earlier link as it stands sends the same mail again. */
export function sendLink({ user, purpose, condo, createdBy }: Pick<Link, 'user' | 'purpose'> & Partial<Link>): void {
  const { email, firstName } = users.get(user)!;
  const now = Date.now();
  const isFresh = (link: Link): boolean =>
    link.purpose === purpose && link.createdBy === createdBy && !link.used && Date.parse(link.createdAt) > now - DAY;
  if (links.by('user', user).filter(isFresh).length >= MOST_A_DAY)
    throw new Failure(429, 'MAILS_SENT: the address has got enough of these mails for today');
  for (const { _id, until } of links.by('user', user)) if (Date.parse(until!) < now - 365 * DAY) links.remove(_id);
  const key = randomBytes(24).toString('base64url');
  links.insert({ _id: hash(key), user, purpose, condo, createdBy, until: new Date(now + LIFE[purpose!] * DAY).toISOString() });
  const mail = TEXTS[purpose!]({ condo, createdBy });
  sendMail({
    ...mail,
    to: email!,
    text: `Olá, ${firstName || 'tudo bem'}! ${mail.text}`,
    link: `/activate?activationKey=${key}`,
  });
}

/** The condo that registers a person without an account asks them in. */
export const sendInvitation = (person: User, condo: string, sender: string): void =>
  sendLink({ user: person._id, purpose: 'INVITATION', condo, createdBy: sender });

const invitationsOf = ({ _id }: User): Link[] => links.by('user', _id).filter(({ purpose }) => purpose === 'INVITATION');

/** Whoever was invited comes in by an invitation, also when they ask for the mail themselves. */
export const sendActivation = (user: User): void =>
  sendLink(invitationsOf(user).findLast(({ condo }) => belongs(user, condo!)) ?? { user: user._id, purpose: 'ACTIVATION' });

/** Who has never chosen a password can't have forgotten it. */
export const sendReset = (user: User): void => (user.password ? sendLink({ user: user._id, purpose: 'RESET' }) : sendActivation(user));

/** Whether the link of a mail leads to the choice of a password: somebody else may know the present one, also after the condo has taken its invitation back. */
export const needsPassword = (user: User): boolean => !user.password || (!user.activated && invitationsOf(user).length > 0);
