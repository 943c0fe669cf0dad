import { createHash, randomBytes } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import type { User } from '../records/users';
import { Failure } from './failure';
import { date, ref, text } from './fields';
import { page } from './page';
import { Collection } from './store';
import { escapeHtml } from './text';

/** The service's own address, for the links in mails. */
let address = '';
export const setAddress = (url: string): void => void (address = url);

const KEY_LIFE = 24 * 3600_000;
const KEPT = 500;

const mails = new Collection('mails', { to: text(), subject: text(), text: text(), link: text() });
/** Keys sent by e-mail; only their hashes are kept. */
const keys = new Collection('keys-sent', { user: ref('users'), until: date() }, { index: ['user'] });

export function sendMail(mail: { to: string; subject: string; text: string; link?: string }): void {
  if (mails.size >= KEPT) mails.remove([...mails.all()][0]!._id);
  mails.insert(mail);
}

const hash = (key: string): string => createHash('sha256').update(key).digest('hex');

function newKey(user: User): string {
  const now = new Date().toISOString();
  for (const { _id, until } of keys.by('user', user._id)) if (until! < now) keys.remove(_id);
  const key = randomBytes(24).toString('base64url');
  keys.insert({ _id: hash(key), user: user._id, until: new Date(Date.now() + KEY_LIFE).toISOString() });
  return key;
}

const keyRecord = (key: unknown) => {
  const found = typeof key === 'string' ? keys.get(hash(key)) : undefined;
  return found && found.until! > new Date().toISOString() ? found : undefined;
};

export const isGoodKey = (key: unknown): boolean => keyRecord(key) !== undefined;

/** The account that a key stands for. A key works once, and for a day. */
export function redeem(key: unknown): string {
  const found = keyRecord(key);
  if (!found) throw new Failure(400, 'INVALID_KEY: the key is unknown, used or too old');
  keys.remove(found._id);
  return found.user!;
}

/** The links that the person has been sent lead nowhere from now on. */
export function forgetKeys(user: string): void {
  for (const { _id } of keys.by('user', user)) keys.remove(_id);
}

/** An account without a password can't sign in by activation alone: its link leads to the choice of one. `maker`: the condo that registered the person, and sees their profile from then on. */
export function sendActivation(user: User, maker?: string): void {
  const path = user.password ? '/activate' : '/';
  const invitation = maker ? ` ${maker} criou uma conta para você e verá os dados do seu perfil quando você a ativar.` : '';
  sendMail({
    to: user.email!,
    subject: 'Ative sua conta',
    text: `Olá, ${user.firstName || 'tudo bem'}!${invitation} Para ativar sua conta, abra o link abaixo. Ele vale por 24 horas.`,
    link: `${address}${path}?activationKey=${newKey(user)}`,
  });
}

export function sendReset(user: User): void {
  sendMail({
    to: user.email!,
    subject: 'Redefina sua senha',
    text: `Olá, ${user.firstName || 'tudo bem'}! Para escolher uma nova senha, abra o link abaixo. Ele vale por 24 horas. Se você não pediu isso, ignore este e-mail.`,
    link: `${address}/?activationKey=${newKey(user)}`,
  });
}

/** The e-mails stay here to be read: no mail server stands behind the service. */
export function serveOutbox(app: FastifyInstance): void {
  const newestFirst = () => [...mails.all()].reverse();
  app.get('/outbox.json', async () =>
    newestFirst().map(({ _id, createdAt, to, subject, text, link }) => ({ _id, createdAt, to, subject, text, link })),
  );
  app.get('/outbox', async (_request, reply) => {
    const list = newestFirst().map(
      ({ createdAt, to, subject, text, link }) => `<article>
        <h2>${escapeHtml(subject ?? '')}</h2>
        <p class="note">Para ${escapeHtml(to ?? '')} · ${new Date(createdAt).toLocaleString('pt-BR', { timeZone: 'America/Sao_Paulo' })}</p>
        <p>${escapeHtml(text ?? '')}</p>
        ${link ? `<p><a href="${escapeHtml(link)}">${escapeHtml(link)}</a></p>` : ''}
      </article>`,
    );
    return page(reply, 'E-mails enviados', list.join('') || '<p>Nenhum e-mail foi enviado ainda.</p>');
  });
}
