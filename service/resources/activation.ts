/*
 * Serves the pages behind mailed links. Both handlers look the link up by its key and branch on
 * its state. GET only shows a page or redirects, while POST does the work: it activates the
 * account for an open link and mails a new link for a late one.
 */
import type { FastifyInstance } from 'fastify';
import { lasting } from '../engine/disk';
import { Failure } from '../engine/failure';
import { page } from '../engine/page';
import { escapeHtml } from '../engine/text';
import { users } from '../records/users';
import { linkBy, needsPassword, sendLink, stateOf } from './mailed-links';
import { activate } from './users';

type Call = { Querystring: { activationKey?: string } };
const TO_APP = '<p><a href="/">Abrir o aplicativo</a></p>';
/**
 * The form names no action, so the browser posts to the address of the page itself, with the key
 * still in its query.
 */
const button = (text: string): string => `<form method="post"><button>${text}</button></form>`;

/** Where the links of e-mails lead. Mail programs open links by themselves, so it takes a button to use one up. */
export function serveActivation(app: FastifyInstance): void {
  app.get<Call>('/activate', async ({ query, url }, reply) => {
    const link = linkBy(query.activationKey);
    if (!link) {
      reply.code(400);
      return page(reply, 'Este link não vale', `<p>Confira se ele está completo, ou peça um novo no aplicativo.</p>${TO_APP}`);
    }
    const state = stateOf(link);
    if (state === 'DONE') return reply.redirect('/');
    if (state === 'LATE')
      return page(reply, 'Este link passou do prazo', `<p>Podemos enviar um novo para o mesmo e-mail.</p>${button('Receber novo link')}`);
    // In the app they choose a password.
    const search = url.slice(url.indexOf('?'));
    // Only an activation whose account already has a password is settled on this page. The other
    // open links go on to the app with their key.
    if (link.purpose === 'ACTIVATION' && !needsPassword(users.get(link.user)!)) {
      const own = `<p>Foi você que criou esta conta? Então falta só um toque.</p>${button('Ativar minha conta')}`;
      // Whoever has signed up with somebody else's address knows the password.
      const foreign = `<p>Não foi você? <a href="/${escapeHtml(search)}">Escolha outra senha</a>, para que só você entre.</p>`;
      return page(reply, 'Ative sua conta', own + foreign);
    }
    // The app gets an invitation under its own parameter: "?activationKey=k1" becomes
    // "/?invitation=k1".
    return reply.redirect(`/${link.purpose === 'INVITATION' ? search.replace('activationKey=', 'invitation=') : search}`);
  });

  app.post<Call>('/activate', async ({ query }, reply) => {
    const link = linkBy(query.activationKey);
    // Stays undefined for an unknown key, which then takes the redirect below together with used
    // links.
    const state = link && stateOf(link);
    if (state === 'LATE') {
      try {
        await lasting(() => sendLink(link!));
      } catch (error) {
        // Only the refusal for too many mails becomes a page; other errors go on to the server's
        // error handling.
        if (!(error instanceof Failure) || error.status !== 429) throw error;
        reply.code(429);
        const text = 'Já enviamos este e-mail várias vezes hoje. Procure o mais recente na caixa de entrada e no spam, e abra o link dele.';
        return page(reply, 'E-mail já enviado', `<p>${text}</p>`);
      }
      return page(reply, 'E-mail enviado', '<p>Abra o link que acabamos de enviar para você.</p>');
    }
    // Status 303 makes the browser fetch the app with GET instead of repeating the POST.
    if (state !== 'OPEN') return reply.redirect('/', 303);
    await lasting(() => activate(query.activationKey));
    return page(reply, 'Conta ativada', `<p>Pronto! Sua conta está ativa.</p>${TO_APP}`);
  });
}
