import type { FastifyInstance } from 'fastify';
import { EventEmitter } from 'node:events';
import { Server, type Socket } from 'socket.io';
import { isObject } from '../engine/fields';
import { isHost } from '../engine/hosts';
import { Lines } from '../engine/lines';
import type { Reader } from '../records/collection';
import { signedInAs } from '../records/person';
import { users } from '../records/users';
import { signedIn } from './accounts';

/** The app sends its token and nothing else. */
const LARGEST_PACKET = 10_000;
/** How soon both sides notice that the line is dead. */
const HEART_BEAT = 10_000;

interface Packet {
  type: number;
  nsp: string;
  data?: unknown;
  id?: number;
}

/** What the library tells of a connection by itself: whoever sends it would be taken for gone, and go on listening. */
const OWN_EVENTS = ['connect', 'connect_error', 'disconnect', 'disconnecting', 'newListener', 'removeListener'];

function isPacket(value: unknown): value is Packet {
  if (!isObject(value)) return false;
  const { type, nsp, data, id } = value;
  if (!Number.isInteger(type) || typeof nsp !== 'string' || (id !== undefined && !Number.isInteger(id))) return false;
  const [connect, disconnect, error, last] = [0, 1, 4, 6];
  if (type === connect || type === disconnect) return data === undefined;
  if (type === error) return typeof data === 'string';
  return (type as number) > disconnect && (type as number) <= last && Array.isArray(data) && !OWN_EVENTS.includes(data[0] as string);
}

/** Each packet is one JSON text, in place of the protocol's own form. */
class Encoder {
  encode({ type, nsp, data, id }: Packet): string[] {
    return [JSON.stringify({ type, nsp, data, id })];
  }
}

class Decoder extends EventEmitter {
  add(text: unknown): void {
    const packet: unknown = JSON.parse(String(text));
    if (!isPacket(packet)) throw new Error('No packet of the channel');
    this.emit('decoded', packet);
  }

  destroy(): void {
    this.removeAllListeners();
  }
}

/** Messages that may wait for one connection. */
const MOST_WAITING = 50;

let server: Server | undefined;
/** The connections of each person who has signed in on the channel. */
const lines = new Lines<Socket>(20, (socket) => socket.conn.close());

/** The channel over which open chat rooms hear at once what happens. It speaks revision 4 of its protocol, as the app does. */
export function serveChannel(app: FastifyInstance, opened: Promise<void>): void {
  const io = new Server(app.server, {
    transports: ['websocket'],
    allowEIO3: true,
    serveClient: false,
    allowRequest: ({ headers }, answer) => answer(undefined, isHost(headers.host)),
    parser: { Encoder, Decoder },
    maxHttpBufferSize: LARGEST_PACKET,
    pingInterval: HEART_BEAT,
    pingTimeout: HEART_BEAT,
  });
  server = io;
  io.use((_socket, next) => void opened.then(() => next()));
  io.on('connection', (socket) => {
    socket.on('authentication', async (sent: unknown) => {
      lines.remove(socket.data.user as string, socket);
      socket.data.user = undefined;
      try {
        const { _id } = await signedIn(`Bearer ${isObject(sent) ? String(sent['accessToken']) : ''}`);
        if (!socket.connected) return;
        socket.data.user = _id;
        lines.add(_id, socket);
      } catch (error) {
        socket.emit('unauthorized', { message: (error as Error).message });
      }
    });
    socket.on('disconnect', () => lines.remove(socket.data.user as string, socket));
  });
  app.addHook('preClose', async () => void io.engine.close());
}

/** Tells everybody on the channel for whom there is something to tell. */
export function announce(event: string, dataFor: (reader: Reader) => object | undefined): void {
  for (const socket of server?.sockets.sockets.values() ?? []) {
    const user = users.get(socket.data.user as string | undefined);
    const data =
      user && dataFor({ user: signedInAs(user), base: `${socket.handshake.secure ? 'https' : 'http'}://${socket.handshake.headers.host}` });
    if (!data) continue;
    // The device doesn't read any more.
    if (socket.conn['writeBuffer'].length > MOST_WAITING) socket.conn.close();
    else socket.emit('chat', { event, data });
  }
}

/** Closes the person's connections, because their sign-in has ended. With a new one they connect again. */
export const cutOff = (user: string): void => lines.end(user);
