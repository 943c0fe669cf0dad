import type { FastifyInstance } from 'fastify';

/** A phone holds the app's pages itself, so they come from another origin than the service: an Android phone's, an iPhone's. */
const ORIGINS = ['https://localhost', 'capacitor://localhost'];

/** Lets the installed app in, which browsers keep from the service otherwise. It sends its credentials itself: there are no cookies. */
export function admitPhones(app: FastifyInstance): void {
  app.addHook('onRequest', async ({ headers, method }, reply) => {
    // Also without an origin: a picture that a page shows is kept, and a download of it would get the same answer.
    reply.header('vary', 'origin');
    const { origin = '' } = headers;
    if (!ORIGINS.includes(origin)) return;
    reply.header('access-control-allow-origin', origin);
    if (method === 'OPTIONS') {
      return reply
        .code(204)
        .headers({
          'access-control-allow-headers': headers['access-control-request-headers'] ?? '',
          'access-control-allow-methods': 'GET, POST, PUT, PATCH, DELETE',
          'access-control-max-age': 7200,
        })
        .send();
    }
  });
}
