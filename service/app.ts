import Fastify, { type FastifyInstance, type FastifyRequest } from 'fastify';
import { readFileSync } from 'node:fs';
import { holdsDemo, seedDemo } from './demo';
import { serveDemoCameras } from './demo/cameras';
import { loadSeed } from './demo/seed';
import { LARGEST_BODY, readBodies } from './engine/bodies';
import { compressAnswers } from './engine/compress';
import { DAY } from './engine/days';
import { closeRecords, keepFirst, openRecords } from './engine/disk';
import { Failure } from './engine/failure';
import { isHost } from './engine/hosts';
import { serveOutbox, setAddress } from './engine/mail';
import { admitPhones } from './engine/phones';
import { serveApp } from './engine/static';
import { serveOutside } from './outside';
import { resources } from './resources';
import { serveReader } from './resources/access-codes';
import { serveActivation } from './resources/activation';
import { serveFirings } from './resources/actuators';
import { alertOfDueActions } from './resources/maintenance';
import { endRequests } from './resources/reservations';
import { serveVisitorPage } from './resources/visitor-keys';
import { openAccounts } from './serving/accounts';
import { serveChannel } from './serving/channel';
import { tellOfChanges } from './serving/followed';
import { forgetOldNotifications, sendParts } from './serving/notify';
import { servePush } from './serving/push';
import { openUploads, registerMultipart, serveUploads } from './serving/uploads';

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
  /**
   * Whether everybody who reaches the service may read the e-mails it "sent" and the gates it "opened", and show others'
   * codes to the gate; without it, whoever sits at this machine.
   */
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

/** Every refusal is one line of text for the app; what went wrong inside stays in the log. */
function answerErrors(app: FastifyInstance): void {
  app.setErrorHandler((error: Error & { status?: number; statusCode?: number; code?: string }, request, reply) => {
    const status = error.status ?? error.statusCode ?? 500;
    // The client has broken off a download.
    const hasLeft = error.code === 'ERR_STREAM_PREMATURE_CLOSE' && reply.raw.destroyed;
    const isMeant = status < 500 || error instanceof Failure || hasLeft;
    if (!isMeant) console.error(request.method, request.url.split('?')[0], error);
    // A client that is still sending must get to read the answer, so the connection stays open.
    for (const name of ['cache-control', 'content-disposition', 'content-encoding', 'connection']) void reply.removeHeader(name);
    return reply.code(status).send({ error: isMeant ? error.message : 'The service failed' });
  });
  app.setNotFoundHandler((_request, reply) => reply.code(404).send({ error: 'Not found' }));
}

/** What a server in front of this one passes on comes from other machines. */
async function refuseForwarded({ headers }: FastifyRequest): Promise<void> {
  if (Object.keys(headers).some((name) => /^(x-forwarded-|x-real-ip$|forwarded$|via$)/.test(name))) throw new Failure(404, 'Not found');
}

export async function startService(options: ServiceOptions): Promise<Service> {
  const { port = 8100, host = '127.0.0.1', dataDir, seedFile, appDir, whiteLabel = WHITE_LABEL } = options;
  const app = Fastify({
    bodyLimit: LARGEST_BODY,
    // Phones come through a server that encrypts. The addresses of files must be those that the phones can ask for.
    trustProxy: 'loopback',
    routerOptions: { ignoreTrailingSlash: true, maxParamLength: 500 },
    http: { maxHeaderSize: 128 * 1024, headersTimeout: 30_000 },
    // A phone may take long to send a film, but not to send nothing.
    connectionTimeout: 120_000,
    requestTimeout: 1800_000,
    forceCloseConnections: true,
  });
  const calls: string[] = [];
  app.addHook('onRoute', ({ method, url }) => void calls.push(`${String(method)} ${url}`));
  app.addHook('onRequest', async ({ protocol, host }) => {
    // Both stand in each address that an answer names, and may come from the server in front.
    if (!isHost(`${protocol}://${host}`)) throw new Failure(400, 'The host is too long');
  });
  admitPhones(app);
  readBodies(app);
  answerErrors(app);
  registerMultipart(app);
  compressAnswers(app);

  for (const [prefix, families] of Object.entries(resources)) {
    await app.register(
      async (api) => {
        api.addHook('onSend', async (_request, reply) => void reply.header('cache-control', 'no-store'));
        for (const serve of families) serve(api);
      },
      { prefix },
    );
  }
  servePush(app);
  tellOfChanges();
  serveOutside(app);
  serveActivation(app);
  serveVisitorPage(app);
  serveDemoCameras(app);
  if (options.outbox ?? ['127.0.0.1', 'localhost', '::1'].includes(host)) {
    await app.register(async (pages) => {
      if (!options.outbox) pages.addHook('onRequest', refuseForwarded);
      serveOutbox(pages);
      serveFirings(pages);
      serveReader(pages);
    });
  }
  await serveUploads(app);
  if (appDir) serveApp(app, appDir);

  // The port comes first: a second start must not touch the data of the one that runs.
  let isDemo = false;
  let ready: () => void = () => undefined;
  const opened = new Promise<void>((resolve) => (ready = resolve));
  app.addHook('onRequest', () => opened);
  serveChannel(app, opened);
  await app.listen({ port, host });
  const { port: bound } = app.server.address() as { port: number };
  const url = `http://${host === '127.0.0.1' || host === '0.0.0.0' || host === '::' ? 'localhost' : host}:${bound}`;
  try {
    setAddress(url);
    const hadRecords = await openRecords(dataDir);
    await openUploads(dataDir);
    if (!hadRecords) {
      if (seedFile) await loadSeed(JSON.parse(readFileSync(seedFile, 'utf8')));
      else await seedDemo(whiteLabel);
      await keepFirst();
    }
    openAccounts(dataDir);
    isDemo = holdsDemo();
    void forgetOldNotifications();
    void sendParts();
    ready();
  } catch (error) {
    ready();
    await app.close();
    await closeRecords();
    throw error;
  }
  const timers = [setInterval(forgetOldNotifications, DAY), setInterval(alertOfDueActions, 10_000), setInterval(endRequests, 10_000)];
  return {
    url,
    isDemo,
    calls,
    close: async () => {
      timers.forEach(clearInterval);
      await app.close();
      await closeRecords();
    },
  };
}
