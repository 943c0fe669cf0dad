/*
 * Compresses text answers just before they are sent, with Brotli if the client names it and
 * otherwise with gzip.
 */
import type { FastifyInstance } from 'fastify';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

/**
 * Counted in characters of the text, not in bytes.
 */
const SMALLEST = 1024;
const codings = {
  br: (text: string) => promisify(brotliCompress)(text, { params: { [constants.BROTLI_PARAM_QUALITY]: 4 } }),
  gzip: (text: string) => promisify(gzip)(text, { level: 5 }),
};

/** Compresses longer JSON answers. */
export function compressAnswers(app: FastifyInstance): void {
  app.addHook('onSend', async (request, reply, payload) => {
    // Buffers, streams and answers that already have a coding pass unchanged.
    if (typeof payload !== 'string' || payload.length < SMALLEST || reply.hasHeader('content-encoding')) return payload;
    const accepted = String(request.headers['accept-encoding'] ?? '');
    const coding = accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : undefined;
    if (!coding) return payload;
    const compressed = await codings[coding](payload);
    // The length must be that of the compressed bytes, since they replace the text.
    reply.headers({ 'content-encoding': coding, vary: 'accept-encoding', 'content-length': compressed.length });
    return compressed;
  });
}
