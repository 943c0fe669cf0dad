/*
 * Starts a real server over a temporary folder and checks the status for each address. The file
 * `secret` lies beside the served `app`, so a 200 for it would mean that a path had led out.
 */
import Fastify from 'fastify';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { get } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it } from 'vitest';
import { serveApp } from './static';

const folder = mkdtempSync(join(tmpdir(), 'static-'));
mkdirSync(join(folder, 'app'));
writeFileSync(join(folder, 'app/index.html'), 'page');
writeFileSync(join(folder, 'secret'), 'secret');
const app = Fastify();
serveApp(app, join(folder, 'app'));
await app.listen({ port: 0 });
const { port } = app.server.address() as { port: number };
afterAll(async () => {
  await app.close();
  rmSync(folder, { recursive: true });
});

it.each([
  ['/', 200],
  ['http://any.host/index.html', 200],
  ['/../secret', 404],
  ['http://any.host/../secret', 404],
  ['/..%2fsecret', 404],
  ['/..%5csecret', 400],
  ['/%00', 400],
])('answers "%s" with %i', async (path, status) => {
  // `get` sends `path` as it stands, whereas `fetch` would resolve the `..` before the server saw
  // it.
  expect(await new Promise((resolve) => get({ port, path }, ({ statusCode }) => resolve(statusCode)))).toBe(status);
});
