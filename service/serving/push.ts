import type { FastifyInstance } from 'fastify';
import type { OutgoingHttpHeaders, ServerResponse } from 'node:http';
import { Lines } from '../engine/lines';
import { signedIn } from './accounts';

const HEART_BEAT = 15_000;
/** Bytes that may wait in a stream before it counts as abandoned. */
const MOST_WAITING = 64_000;
/** The streams of each person's devices, with the address at which the device reaches the service. */
const streams = new Lines<{ stream: ServerResponse; base: string }>(20, ({ stream }) => void stream.end());

function send(stream: ServerResponse, text: string): void {
  // The device has hung up, but the stream isn't closed yet: writing to it would end the service.
  if (stream.writableEnded) return;
  if (stream.writableLength > MOST_WAITING) stream.destroy();
  else stream.write(text);
}

/** Sends an event to every device on which the person is signed in. Without texts the phone shows nothing of it. */
export function push(user: string, eventFor: (base: string) => { title?: string; body?: string; additionalData: unknown }): void {
  for (const { stream, base } of streams.of(user)) send(stream, `data: ${JSON.stringify(eventFor(base))}\n\n`);
}

export const isListening = (user: string): boolean => streams.has(user);
export const listeners = (): string[] => streams.people();

/** Ends the person's streams, because their sign-in has ended. */
export const hangUp = (user: string): void => streams.end(user);

export function servePush(app: FastifyInstance): void {
  app.get('/push/stream', async (request, reply) => {
    const { _id } = await signedIn(request.headers.authorization);
    reply.hijack();
    const stream = reply.raw;
    // The device may have gone while its password was checked.
    if (stream.destroyed) return;
    const line = { stream, base: `${request.protocol}://${request.host}` };
    streams.add(_id, line);
    const beat = setInterval(() => send(stream, ': still here\n\n'), HEART_BEAT);
    stream.on('close', () => {
      clearInterval(beat);
      streams.remove(_id, line);
    });
    stream.writeHead(200, {
      ...(reply.getHeaders() as OutgoingHttpHeaders),
      'content-type': 'text/event-stream',
      'cache-control': 'no-store',
      'x-accel-buffering': 'no',
      connection: 'close',
    });
    stream.write(': connected\n\n');
  });
  app.addHook('preClose', async () => streams.end());
}
