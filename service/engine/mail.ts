import type { FastifyInstance } from 'fastify';
import { text } from './fields';
import { page, timeOf } from './page';
import { Table } from './store';
import { escapeHtml } from './text';

/** The service's own address, for the links in mails. */
let address = '';
export const setAddress = (url: string): void => void (address = url);

const KEPT = 500;

const mails = new Table('mails', { to: text(), subject: text(), text: text(), link: text() });

/** @param mail its `link` is a path of the service */
export function sendMail(mail: { to: string; subject: string; text: string; link?: string }): void {
  if (mails.size >= KEPT) mails.remove([...mails.all()][0]!._id);
  mails.insert({ ...mail, link: mail.link && address + mail.link });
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
        <p class="note">Para ${escapeHtml(to ?? '')} · ${timeOf(createdAt)}</p>
        <p>${escapeHtml(text ?? '')}</p>
        ${link ? `<p><a href="${escapeHtml(link)}">${escapeHtml(link)}</a></p>` : ''}
      </article>`,
    );
    return page(reply, 'E-mails enviados', list.join('') || '<p>Nenhum e-mail foi enviado ainda.</p>');
  });
}
