import type { FastifyInstance } from 'fastify';
import { saved } from '../engine/disk';
import { page } from '../engine/page';
import { atomic } from '../engine/store';
import { activate } from './users';

/** Where the link of the activation e-mail leads. */
export function serveActivation(app: FastifyInstance): void {
  app.get<{ Querystring: { activationKey?: string } }>('/activate', async ({ query }, reply) => {
    try {
      atomic(() => activate(query.activationKey));
    } catch {
      reply.code(400);
      return page(
        reply,
        'Este link não vale mais',
        '<p>Ele já foi usado ou passou do prazo de 24 horas. Peça um novo no aplicativo.</p><p><a href="/">Abrir o aplicativo</a></p>',
      );
    }
    await saved();
    return page(reply, 'Conta ativada', '<p>Pronto! Sua conta está ativa.</p><p><a href="/">Abrir o aplicativo</a></p>');
  });
}
