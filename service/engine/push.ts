import type { FastifyInstance } from 'fastify';
import type { ServerResponse } from 'node:http';
import { signedIn } from './accounts';

const HEART_BEAT = 15_000;
/** The streams of each person's devices, with the address at which the device reaches the service. */
const streams = new Map<string, Map<ServerResponse, string>>();

/** Sends an event to every device on which the person is signed in. */
export function push(user: string, eventFor: (base: string) => { title: string; body: string; additionalData: unknown }): void {
  for (const [stream, base] of streams.get(user) ?? []) stream.write(`data: ${JSON.stringify(eventFor(base))}\n\n`);
}

export const isListening = (user: string): boolean => streams.has(user);

/** Ends the person's streams: their sign-in no longer holds. */
export function hangUp(user: string): void {
  for (const stream of streams.get(user)?.keys() ?? []) stream.end();
}

export function servePush(app: FastifyInstance): void {
  app.get('/push/stream', async (request, reply) => {
    const { _id } = await signedIn(request.headers.authorization);
    reply.hijack();
    const stream = reply.raw;
    stream.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store', 'x-accel-buffering': 'no' });
    stream.write(': connected\n\n');
    const own = streams.get(_id) ?? new Map<ServerResponse, string>();
    streams.set(_id, own.set(stream, `${request.protocol}://${request.host}`));
    const beat = setInterval(() => stream.write(': still here\n\n'), HEART_BEAT);
    stream.on('close', () => {
      clearInterval(beat);
      own.delete(stream);
      if (own.size === 0 && streams.get(_id) === own) streams.delete(_id);
    });
  });
  app.addHook('preClose', async () => [...streams.keys()].forEach(hangUp));
}
