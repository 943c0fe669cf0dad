import type { FastifyInstance, FastifyReply } from 'fastify';
import { lasting } from '../engine/disk';
import { isGoodKey } from '../engine/mail';
import { page } from '../engine/page';
import { activate } from './users';

type Call = { Querystring: { activationKey?: string } };
const TO_APP = '<p><a href="/">Abrir o aplicativo</a></p>';

function refuse(reply: FastifyReply): string {
  reply.code(400);
  return page(
    reply,
    'Este link não vale mais',
    `<p>Ele já foi usado ou passou do prazo de 24 horas. Peça um novo no aplicativo.</p>${TO_APP}`,
  );
}

/** Where the link of the activation e-mail leads. Mail programs open links by themselves, so it takes a button to use it up. */
export function serveActivation(app: FastifyInstance): void {
  app.get<Call>('/activate', async ({ query }, reply) =>
    isGoodKey(query.activationKey)
      ? page(reply, 'Ative sua conta', '<p>Falta só um toque.</p><form method="post"><button>Ativar minha conta</button></form>')
      : refuse(reply),
  );
  app.post<Call>('/activate', async ({ query }, reply) => {
    if (!isGoodKey(query.activationKey)) return refuse(reply);
    await lasting(() => activate(query.activationKey));
    return page(reply, 'Conta ativada', `<p>Pronto! Sua conta está ativa.</p>${TO_APP}`);
  });
}
