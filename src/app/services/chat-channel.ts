import { signal } from '@angular/core';
import connect from 'socket.io-client';
import { Json } from '@app/models/entity';
import { SOCKET_URL } from '../../settings';
import { chatPackets } from './chat-packets';

export type ChatConnectionStatus = 'CONNECTED' | 'DISCONNECTED' | 'CONNECTING' | 'RECONNECTING' | 'NOT_ALIVE';

interface Listeners {
  /** The line stands, for the first time or again: what happened before wasn't heard. */
  connected(): unknown;
  /** Something happened in any of the rooms that the person may enter. */
  event(name: string, data: Json): void;
}

/** The line over which an open chat room hears what is new. It comes back by itself. */
export class ChatChannel {
  readonly status = signal<ChatConnectionStatus>('DISCONNECTED');
  private socket?: ReturnType<typeof connect>;

  /** @param token of the signed-in person, asked for at each connection */
  constructor(
    private readonly token: () => string,
    private readonly listeners: Listeners,
  ) {}

  open(): void {
    this.close();
    this.status.set('CONNECTING');
    // The library's types don't know that packets can have a form of their own.
    const options = { forceNew: true, transports: ['websocket'], reconnectionDelay: 2000, timeout: 10_000, parser: chatPackets };
    const socket = connect(SOCKET_URL, options as object);
    socket.on('connect', () => {
      socket.emit('authentication', { accessToken: this.token() });
      this.status.set('CONNECTED');
      this.listeners.connected();
    });
    socket.on('disconnect', () => this.status.set('DISCONNECTED'));
    socket.on('reconnecting', () => this.status.set('RECONNECTING'));
    for (const problem of ['error', 'unauthorized']) {
      socket.on(problem, (reason: unknown) => console.warn(`Chat channel: ${problem}`, reason));
    }
    socket.on('chat', (envelope?: Json) => {
      if (envelope?.event && envelope.data) {
        this.listeners.event(envelope.event, envelope.data);
      }
    });
    this.socket = socket;
  }

  close(): void {
    this.socket?.close();
    this.socket = undefined;
  }
}
