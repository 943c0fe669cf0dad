import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, vi } from 'vitest';
import { startService, WHITE_LABEL } from './app';

// Passwords are slow to hash on purpose: on a busy machine, signing in may take seconds.
vi.setConfig({ testTimeout: 60_000 });

export const PASSWORD = 'moradix123';
export const HOME = 'c00000000000000000000001';
export const ELSEWHERE = 'c00000000000000000000002';

const person = (name: string, values: object = {}): Record<string, unknown> => ({
  _id: name,
  firstName: name[0]!.toUpperCase() + name.slice(1),
  lastName: 'Lima',
  email: `${name}@moradix.test`,
  password: PASSWORD,
  phones: ['11987654321'],
  ids: [{ type: 'CPF', number: '52998224725', pictures: [] }],
  birthDate: '1980-05-17',
  activated: true,
  ...values,
});

/** The units' residents may open no gate and raise no alarm, unless a test lets them. */
const OFF = { residentCanUsePanicEvent: false, residentCanUseVirtualKey: false };

/** Two condos and one person for each role; ids are plain names. */
const WORLD = {
  condos: [
    { _id: HOME, name: 'Aurora', whiteLabel: WHITE_LABEL, type: 'APARTMENT' },
    { _id: ELSEWHERE, name: 'Vila', whiteLabel: WHITE_LABEL, type: 'HOUSE', params: { newUsers: 'NO_NEED_REQUEST' } },
  ],
  users: [
    person('ana', { condosOwner: [HOME], condosAdmin: [HOME] }),
    person('gil', { condosAdmin: [HOME] }),
    person('caio', { condosGatekeeper: [HOME] }),
    person('davi', { condosJanitor: [HOME] }),
    person('bruno', { condos: [HOME] }),
    person('carla', { condos: [HOME] }),
    person('eva', { condosRequester: [HOME] }),
    person('nina'),
    person('olga', { condosOwner: [ELSEWHERE] }),
  ],
  residences: [
    { _id: 'u101', condo: HOME, identification: '101', type: 'APARTMENT', users: ['bruno'], voter: 'bruno', params: OFF },
    { _id: 'u202', condo: HOME, identification: '202', type: 'APARTMENT', users: ['carla'], voter: 'carla', params: OFF },
    { _id: 'casa1', condo: ELSEWHERE, identification: 'Casa 1', type: 'HOUSE' },
  ],
};

export interface Answer {
  status: number;
  body: any;
  /** The header "count". */
  count: number;
  headers: Headers;
}

export interface Client {
  get(path: string): Promise<Answer>;
  post(path: string, body?: unknown): Promise<Answer>;
  put(path: string, body?: unknown): Promise<Answer>;
  delete(path: string): Promise<Answer>;
}

interface Push {
  title?: string;
  body?: string;
  additionalData: Record<string, unknown>;
}

export interface TestService {
  url: string;
  calls: string[];
  dataDir: string;
  /** A client with the credentials of one of the people. */
  as(name: string, password?: string): Client;
  /** A client with this Authorization header, or none. */
  with(authorization?: string): Client;
  /** What reaches a phone on which that person has signed in, from now on. */
  pushesTo(name: string): Promise<Push[]>;
  /** Stops the service and starts it again, on the same data or on a copy of it. */
  restart(folder?: string): Promise<void>;
}

/** Starts the service with the small world and further records; it stops with the test file. */
export async function start(more: Record<string, object[]> = {}): Promise<TestService> {
  const folder = mkdtempSync(join(tmpdir(), 'service-'));
  const dataDir = join(folder, 'data');
  const seedFile = join(folder, 'seed.json');
  const seed: Record<string, object[]> = { ...WORLD };
  for (const [name, records] of Object.entries(more)) seed[name] = [...(seed[name] ?? []), ...records];
  writeFileSync(seedFile, JSON.stringify(seed));
  let service = await startService({ port: 0, dataDir, seedFile });

  const client = (authorization?: string): Client => {
    const call = async (method: string, path: string, body?: unknown): Promise<Answer> => {
      const isForm = body instanceof FormData || body instanceof Blob;
      const response = await fetch(`${service.url}${path.startsWith('/') ? '' : '/api/v1/'}${encodeURI(path)}`, {
        method,
        headers: {
          'x-white-label': WHITE_LABEL,
          ...(authorization && { authorization }),
          ...(body !== undefined && !isForm && { 'content-type': 'application/json' }),
        },
        body: body === undefined || isForm ? body : JSON.stringify(body),
      });
      const text = await response.text();
      const isJson = response.headers.get('content-type')?.includes('json');
      return {
        status: response.status,
        body: isJson ? JSON.parse(text) : text,
        count: Number(response.headers.get('count') ?? NaN),
        headers: response.headers,
      };
    };
    return {
      get: (path) => call('GET', path),
      post: (path, body = {}) => call('POST', path, body),
      put: (path, body = {}) => call('PUT', path, body),
      delete: (path) => call('DELETE', path),
    };
  };

  const basic = (name: string, password = PASSWORD): string =>
    `Basic ${Buffer.from(`${name}@moradix.test:${password}`).toString('base64')}`;

  afterAll(async () => {
    await service.close();
    rmSync(folder, { recursive: true, force: true });
  });
  return {
    get url() {
      return service.url;
    },
    get calls() {
      return service.calls;
    },
    dataDir,
    with: client,
    as: (name, password) => client(basic(name, password)),
    pushesTo: async (name) => {
      const { body } = await fetch(`${service.url}/push/stream`, { headers: { authorization: basic(name) } });
      const heard: Push[] = [];
      let rest = '';
      const text = new WritableStream<string>({
        write: (part) => {
          const events = (rest + part).split('\n\n');
          rest = events.pop()!;
          heard.push(...events.filter((event) => event.startsWith('data:')).map((event) => JSON.parse(event.slice(5)) as Push));
        },
      });
      void body!
        .pipeThrough(new TextDecoderStream())
        .pipeTo(text)
        .catch(() => undefined);
      return heard;
    },
    restart: async (from = dataDir) => {
      await service.close();
      service = await startService({ port: 0, dataDir: from });
    },
  };
}
