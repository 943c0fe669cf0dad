import type { FastifyInstance } from 'fastify';
import type { ServerResponse } from 'node:http';
import { signedIn } from './accounts';

const HEART_BEAT = 15_000;
const streams = new Map<string, Set<ServerResponse>>();

/** Sends an event to every device on which the person is signed in. */
export function push(user: string, event: { title: string; body: string; additionalData: unknown }): void {
  for (const stream of streams.get(user) ?? []) stream.write(`data: ${JSON.stringify(event)}\n\n`);
}

export const isListening = (user: string): boolean => streams.has(user);

/** Ends the person's streams: their sign-in no longer holds. */
export function hangUp(user: string): void {
  for (const stream of streams.get(user) ?? []) stream.end();
}

export function servePush(app: FastifyInstance): void {
  app.get('/push/stream', async (request, reply) => {
    const { _id } = await signedIn(request.headers.authorization);
    reply.hijack();
    const stream = reply.raw;
    stream.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store', 'x-accel-buffering': 'no' });
    stream.write(': connected\n\n');
    const own = streams.get(_id) ?? new Set();
    streams.set(_id, own.add(stream));
    const beat = setInterval(() => stream.write(': still here\n\n'), HEART_BEAT);
    stream.on('close', () => {
      clearInterval(beat);
      own.delete(stream);
      if (own.size === 0 && streams.get(_id) === own) streams.delete(_id);
    });
  });
  app.addHook('preClose', async () => [...streams.keys()].forEach(hangUp));
}
