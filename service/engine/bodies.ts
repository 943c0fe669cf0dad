import type { FastifyInstance } from 'fastify';
import { badRequest, Failure } from './failure';

/** Bytes of a JSON body. Files come in forms of their own. */
export const LARGEST_BODY = 1_000_000;
const DEEPEST = 20;

/** Whether the body can be walked through safely. No form of the app nests deeper, or has fields of these names. */
function isSound(value: unknown, depth = 0): boolean {
  if (typeof value !== 'object' || value === null) return true;
  if (depth === DEEPEST) return false;
  if (Array.isArray(value)) return value.every((one) => isSound(one, depth + 1));
  return Object.entries(value).every(([name, one]) => !(name in Object.prototype) && isSound(one, depth + 1));
}

/** Bodies arrive as JSON, or as nothing at all under any content type. */
export function readBodies(app: FastifyInstance): void {
  const parse = app.getDefaultJsonParser('error', 'error');
  app.removeAllContentTypeParsers();
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (request, body, done) => {
    if (body.length === 0) return done(null, undefined);
    return parse(request, body as string, (error, value) =>
      error || isSound(value) ? done(error, value) : done(badRequest('The body is nested too deeply, or has fields of forbidden names')),
    );
  });
  app.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, done) =>
    body.length === 0 ? done(null, undefined) : done(new Failure(415, 'The body must be JSON'), undefined),
  );
}
