/*
 * Wraps ready-made HTML into a full page with a heading and its own style, and sets the headers
 * that go with it. Only the title is escaped here, so callers must escape what they put into
 * `content`.
 */
import type { FastifyReply } from 'fastify';
import { ZONE } from './days';
import { escapeHtml } from './text';

const STYLE = `body{font:16px/1.5 system-ui,sans-serif;color:#1f2933;background:#f4f6f8;margin:0}
main{max-width:40rem;margin:0 auto;padding:1.5rem 1rem}
article{background:#fff;border-radius:12px;padding:1rem 1.25rem;margin:1rem 0;box-shadow:0 1px 3px #0002}
h1{font-size:1.5rem}h2{font-size:1.1rem;margin:0}a{color:#0b63a5;overflow-wrap:anywhere}
button{font:inherit;min-height:48px;padding:0 1.5rem;border:0;border-radius:12px;background:#0b63a5;color:#fff}.note{color:#52606d;margin:.25rem 0;font-size:.9rem}`;

/** A plain page of the service itself. */
export function page(reply: FastifyReply, title: string, content: string): string {
  reply.type('text/html; charset=utf-8');
  // Nothing may load or run except the inline style, so a script or picture in `content` has no
  // effect, and forms can only be sent to this service.
  reply.header(
    'content-security-policy',
    "default-src 'none'; style-src 'unsafe-inline'; frame-ancestors 'none'; base-uri 'none'; form-action 'self'",
  );
  reply.header('cache-control', 'no-store');
  return `<!doctype html><html lang="pt-BR"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${escapeHtml(title)}</title><style>${STYLE}</style><main><h1>${escapeHtml(title)}</h1>${content}</main></html>`;
}

/** When something happened, as such a page says it. */
export const timeOf = (moment: string): string => new Date(moment).toLocaleString('pt-BR', { timeZone: ZONE });
