import type { FastifyInstance } from 'fastify';

/** The origins of the installed apps, which hold their pages themselves: on Android, on iPhones. */
const ORIGINS = ['https://localhost', 'capacitor://localhost'];

/**
 * Admits the requests of installed apps, which browsers refuse otherwise. They send their credentials in a header:
 * there are no cookies.
 */
export function admitPhones(app: FastifyInstance): void {
  app.addHook('onRequest', async ({ headers, method }, reply) => {
    // Also set without an origin: a browser keeps the picture of a page, and would use that answer for a download of it.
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
