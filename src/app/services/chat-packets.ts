interface Packet {
  type: number;
  nsp: string;
  data?: unknown;
  id?: number;
}

const CONNECT = 0;
const DISCONNECT = 1;
const ERROR = 4;
const LAST = 6;

function isPacket(value: unknown): value is Packet {
  const { type, nsp, data, id } = (value ?? {}) as Partial<Packet>;
  if (
    typeof nsp !== 'string' ||
    !Number.isInteger(type) ||
    type! < CONNECT ||
    type! > LAST ||
    (id !== undefined && !Number.isInteger(id))
  ) {
    return false;
  }
  return type === ERROR ? typeof data === 'string' : type === CONNECT || type === DISCONNECT ? data === undefined : Array.isArray(data);
}

function parsed(text: unknown): unknown {
  try {
    return JSON.parse(String(text));
  } catch {
    return undefined;
  }
}

type Listener = (packet: Packet) => void;

/** The form of the chat channel's packets, as the socket library takes it: one JSON text each, in place of its own. */
export const chatPackets = {
  Encoder: class {
    encode({ type, nsp, data, id }: Packet, send: (texts: string[]) => void): void {
      send([JSON.stringify({ type, nsp, data, id })]);
    }
  },
  Decoder: class {
    private listener?: Listener;

    on(_event: 'decoded', listener: Listener): void {
      this.listener = listener;
    }

    removeListener(): void {
      this.listener = undefined;
    }

    /** Anything else than a packet changes nothing. */
    add(text: unknown): void {
      const packet = parsed(text);
      if (isPacket(packet)) {
        this.listener?.(packet);
      }
    }

    destroy(): void {
      this.removeListener();
    }
  },
};
