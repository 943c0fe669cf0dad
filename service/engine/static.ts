import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { createHash } from 'node:crypto';
import { readFile, stat } from 'node:fs/promises';
import { join, posix } from 'node:path';
import { Failure } from './failure';
import { typeOf } from './mime';
import { sendFile } from './send';

/** The page's security policy. Styles may stand in the page and pictures be made there, but scripts come from the build alone. */
const policy = (scripts: string[]): string =>
  [
    "default-src 'self'",
    ["script-src 'self'", ...scripts].join(' '),
    "style-src 'self' 'unsafe-inline'",
    "img-src 'self' data: blob: https:",
    "media-src 'self' data: blob:",
    "font-src 'self' data:",
    // The condos' cameras are asked directly, wherever they stand.
    "connect-src 'self' data: blob: http: https: ws: wss:",
    "frame-src 'self' blob:",
    "worker-src 'self' blob:",
    "object-src 'none'",
    "base-uri 'self'",
    "form-action 'self'",
    "frame-ancestors 'none'",
  ].join('; ');

/** The script of the documents that the app opens to be printed, which follow the policy of the page. */
const PRINT = 'window.print()';

/** Adds the few scripts that the build writes into the page, each by its hash. */
async function policyOf(page: string): Promise<string> {
  const html = await readFile(page, 'utf8').catch(() => '');
  const inline = [...html.matchAll(/<script(?![^>]*\ssrc=)[^>]*>([^]*?)<\/script>|\sonload="([^"]*)"/g)].map(
    ([, script, handler]) => script ?? handler!,
  );
  const hashes = [PRINT, ...inline].map((code) => `'sha256-${createHash('sha256').update(code).digest('base64')}'`);
  return policy(["'unsafe-hashes'", ...hashes]);
}

const HASHED = /(main|chunk|styles)-[\w-]{8}\.(js|css)$/;

/** The path within a folder that an address names. It never leads out of it: the root's parent is the root. */
function pathOf(address: string): string {
  try {
    // A request may name a whole address instead of a path.
    const path = posix.normalize(decodeURIComponent(new URL(address, 'http://service').pathname));
    if (/^\/[^\0\\]*$/.test(path)) return path;
  } catch {
    // It is none.
  }
  throw new Failure(400, 'Malformed address');
}

/** Serves the built app, compressed where the build left a compressed copy. */
export function serveApp(app: FastifyInstance, folder: string): void {
  const send = async (request: FastifyRequest, reply: FastifyReply): Promise<unknown> => {
    const path = pathOf(request.url);
    if (path.endsWith('/') && path !== '/') throw new Failure(404, 'Not found');
    const name = path === '/' ? '/index.html' : path;
    const type = typeOf(name) ?? 'application/octet-stream';
    reply.header(
      'cache-control',
      HASHED.test(name) ? 'public, max-age=31536000, immutable' : /\/(svg|img|fonts)\//.test(name) ? 'public, max-age=86400' : 'no-cache',
    );
    reply.header('vary', 'accept-encoding');
    if (name.endsWith('.html'))
      reply.headers({ 'content-security-policy': await policyOf(join(folder, name)), 'referrer-policy': 'same-origin' });
    const accepted = String(request.headers['accept-encoding'] ?? '');
    for (const [coding, ending] of [
      ['br', '.br'],
      ['gzip', '.gz'],
    ] as const) {
      const file = join(folder, name + ending);
      if (!accepted.includes(coding) || request.headers.range || !(await stat(file).catch(() => undefined))) continue;
      reply.header('content-encoding', coding);
      if (await sendFile(request, reply, file, type)) return reply;
    }
    if (!(await sendFile(request, reply, join(folder, name), type))) throw new Failure(404, 'Not found');
    return reply;
  };
  app.get('/', send);
  app.get('/*', send);
}
