import Fastify, { type FastifyInstance } from 'fastify';
import { readFileSync } from 'node:fs';
import { openAccounts } from './engine/accounts';
import { compressAnswers } from './engine/compress';
import { Failure } from './engine/failure';
import { closeJournal, keepLoaded, openJournal, saved } from './engine/journal';
import { serveOutbox, setAddress } from './engine/mail';
import { servePush } from './engine/push';
import { serveApp } from './engine/static';
import { openUploads, registerMultipart, serveUploads } from './engine/uploads';
import { holdsDemo, seedDemo } from './demo';
import { loadSeed } from './demo/seed';
import { serveOutside } from './outside';
import { resources } from './resources';
import { serveActivation } from './resources/activation';

export interface ServiceOptions {
  /** 0 takes a free one. */
  port?: number;
  host?: string;
  dataDir: string;
  /** Records for an empty folder, in place of the demonstration. */
  seedFile?: string;
  /** The built app. */
  appDir?: string;
  whiteLabel?: string;
  /** Whether everybody who reaches the service may read the e-mails it "sent". */
  outbox?: boolean;
}

export interface Service {
  url: string;
  /** Whether the folder holds the demonstration condos. */
  isDemo: boolean;
  /** Every call that the service answers, such as `GET /api/v1/condos/:condo`. */
  calls: string[];
  close(): Promise<void>;
}

/** The brand of the local build. */
export const WHITE_LABEL = '5f8d0d55b54764421b7156c1';

/** Bodies arrive as JSON, or as nothing at all under any content type. */
function readBodies(app: FastifyInstance): void {
  const parse = app.getDefaultJsonParser('error', 'error');
  app.removeAllContentTypeParsers();
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (request, body, done) =>
    body.length === 0 ? done(null, undefined) : parse(request, body as string, done),
  );
  app.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, done) =>
    body.length === 0 ? done(null, undefined) : done(new Failure(415, 'The body must be JSON'), undefined),
  );
}

/** Every refusal is one line of text for the app; what went wrong inside stays in the log. */
function answerErrors(app: FastifyInstance): void {
  app.setErrorHandler((error: Error & { status?: number; statusCode?: number }, request, reply) => {
    const status = error.status ?? error.statusCode ?? 500;
    if (status >= 500) console.error(request.method, request.url.split('?')[0], error);
    void reply.removeHeader('cache-control').removeHeader('content-disposition').removeHeader('content-encoding');
    return reply.code(status).send({ error: status >= 500 ? 'The service failed' : error.message });
  });
  app.setNotFoundHandler((_request, reply) => reply.code(404).send({ error: 'Not found' }));
}

export async function startService(options: ServiceOptions): Promise<Service> {
  const { port = 8100, host = '127.0.0.1', dataDir, seedFile, appDir, whiteLabel = WHITE_LABEL } = options;
  const app = Fastify({
    bodyLimit: 20_000_000,
    routerOptions: { ignoreTrailingSlash: true, maxParamLength: 500 },
    http: { maxHeaderSize: 128 * 1024 },
    forceCloseConnections: true,
  });
  const calls: string[] = [];
  app.addHook('onRoute', ({ method, url }) => void calls.push(`${String(method)} ${url}`));
  readBodies(app);
  answerErrors(app);
  registerMultipart(app);
  compressAnswers(app);

  for (const [prefix, families] of Object.entries(resources)) {
    await app.register(
      async (api) => {
        // An answer may only tell of what a power cut can't take back.
        api.addHook('onSend', async (_request, reply) => {
          await saved();
          void reply.header('cache-control', 'no-store');
        });
        for (const serve of families) serve(api);
      },
      { prefix },
    );
  }
  servePush(app);
  serveOutside(app);
  serveActivation(app);
  if (options.outbox ?? ['127.0.0.1', 'localhost', '::1'].includes(host)) serveOutbox(app);
  await serveUploads(app);
  if (appDir) serveApp(app, appDir);

  // The port comes first: a second start must not touch the data of the one that runs.
  let isDemo = false;
  let ready: () => void = () => undefined;
  const opened = new Promise<void>((resolve) => (ready = resolve));
  app.addHook('onRequest', () => opened);
  await app.listen({ port, host });
  const { port: bound } = app.server.address() as { port: number };
  const url = `http://${host === '127.0.0.1' || host === '0.0.0.0' || host === '::' ? 'localhost' : host}:${bound}`;
  try {
    setAddress(url);
    const hadRecords = await openJournal(dataDir);
    openAccounts(dataDir);
    await openUploads(dataDir);
    if (!hadRecords) {
      if (seedFile) await loadSeed(JSON.parse(readFileSync(seedFile, 'utf8')));
      else await seedDemo(whiteLabel);
      await keepLoaded(dataDir);
    }
    isDemo = holdsDemo();
    ready();
  } catch (error) {
    ready();
    await app.close();
    await closeJournal();
    throw error;
  }
  return {
    url,
    isDemo,
    calls,
    close: async () => {
      await app.close();
      await closeJournal();
    },
  };
}
