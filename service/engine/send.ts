/*
 * Answers a request for a file with 304 if the reader's copy is current, 416 if the range lies
 * outside, 206 for a part, or else the whole. On false nothing has been set on the reply, so the
 * caller can still answer.
 */
import type { FastifyReply, FastifyRequest } from 'fastify';
import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';

/** Sends a file, or the part of it that a player asks for. Returns false when there is none. */
export async function sendFile(request: FastifyRequest, reply: FastifyReply, path: string, type: string): Promise<boolean> {
  const info = await stat(path).catch(() => undefined);
  if (!info?.isFile()) return false;
  const tag = `"${info.size.toString(36)}-${Math.round(info.mtimeMs).toString(36)}"`;
  reply.headers({ 'content-type': type, 'x-content-type-options': 'nosniff', 'accept-ranges': 'bytes', etag: tag });
  if (request.headers['if-none-match'] === tag) {
    await reply.code(304).send();
    return true;
  }
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(request.headers.range ?? '') ?? [];
  let start = 0;
  let end = info.size - 1;
  if (from || to) {
    // Without a first number, the range counts from the end: "bytes=-500" of 2000 bytes gives 1500
    // to 1999.
    start = from ? Number(from) : Math.max(info.size - Number(to), 0);
    end = from && to ? Math.min(Number(to), end) : end;
    if (start > end) {
      await reply.code(416).header('content-range', `bytes */${info.size}`).send();
      return true;
    }
    reply.code(206).header('content-range', `bytes ${start}-${end}/${info.size}`);
  }
  reply.header('content-length', info.size === 0 ? 0 : end - start + 1);
  // An empty file has `end` at -1, which is no range for a stream.
  await reply.send(request.method === 'HEAD' || info.size === 0 ? '' : createReadStream(path, { start, end }));
  return true;
}
