import multipart from '@fastify/multipart';
import type { FastifyInstance } from 'fastify';
import { execFile } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { mkdir, open, readdir, rename, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { promisify } from 'node:util';
import sharp, { type Sharp } from 'sharp';
import { spend } from '../engine/allowance';
import { diskIsFull, keepNames } from '../engine/disk';
import { badRequest, Failure } from '../engine/failure';
import { lanes } from '../engine/lanes';
import { extensionFor, extensionOf, pictureTypeOf, typeOf } from '../engine/mime';
import { sendFile } from '../engine/send';
import { type FileRecord, files } from '../records/files';

/** A phone's film takes 150 MB a minute. */
const LARGEST = 500_000_000;
const THUMBNAIL = 480;
/** What a browser may show in place; everything else it can only save. */
const SHOWN = /^(image\/(png|jpeg|gif|webp|avif|bmp|heic|heif|tiff)|video\/|audio\/|application\/pdf$)/;

const run = promisify(execFile);
let folder = '';

/** The end of a file's name while it arrives. */
const ARRIVING = '~';

export async function openUploads(data: string): Promise<void> {
  folder = join(data, 'files');
  await mkdir(folder, { recursive: true });
  // The service ended meanwhile.
  for (const name of await readdir(folder)) if (name.endsWith(ARRIVING)) await rm(join(folder, name));
}

const newKey = (extension: string): string => randomBytes(20).toString('hex') + (/^\w{1,8}$/.test(extension) ? `.${extension}` : '');

/** A picture that stands for a video when no tool can take one out of it. */
const FILM = Buffer.from(
  `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="360"><rect width="480" height="360" fill="#243b53"/><circle cx="240" cy="180" r="56" fill="#fff" opacity=".9"/><path d="M222 148l54 32-54 32z" fill="#243b53"/></svg>`,
);

const thumbnails = lanes(2);

const frameOf = (path: string): Promise<Buffer | undefined> =>
  run('ffmpeg', ['-v', 'error', '-i', path, '-frames:v', '1', '-f', 'image2pipe', '-c:v', 'png', '-'], {
    encoding: 'buffer',
    maxBuffer: 50_000_000,
    timeout: 10_000,
  }).then(
    ({ stdout }) => (stdout.length > 0 ? stdout : undefined),
    () => undefined,
  );

async function thumbnailOf(source: string | Buffer): Promise<string | undefined> {
  const key = newKey('jpg');
  try {
    await sharp(source)
      .timeout({ seconds: 5 })
      .rotate()
      .resize(THUMBNAIL, THUMBNAIL, { fit: 'inside', withoutEnlargement: true })
      .flatten({ background: '#fff' })
      .jpeg({ quality: 78 })
      .toFile(join(folder, key));
    return key;
  } catch {
    await rm(join(folder, key), { force: true });
    return undefined;
  }
}

/** The type by name, or else as the sender says. */
function typeAsNamed(name: string, sent: string | undefined): string {
  const byName = typeOf(name)?.split(';')[0];
  const isTyped = sent && /^[\w.+-]+\/[\w.+-]+$/.test(sent) && sent !== 'application/octet-stream';
  return byName ?? (isTyped ? sent.toLowerCase() : 'application/octet-stream');
}

/** The file's name without its path, and without the characters that reverse writing: they show "…fdp.exe" as "…exe.pdf". */
function nameOf(sent: string | undefined): string {
  const name = String(sent ?? '')
    .replaceAll('%22', '"')
    .replace(/^.*[\\/]/, '')
    .replace(/[\p{Cc}\u202a-\u202e\u2066-\u2069]/gu, '');
  return [...name].slice(0, 200).join('') || 'arquivo';
}

/** Files a finished upload that already lies in the folder under `key`. */
async function keep(key: string, name: string, sent: string | undefined): Promise<Partial<FileRecord>> {
  const path = join(folder, key);
  const handle = await open(path, 'r');
  await handle.datasync();
  const { size } = await handle.stat();
  const { buffer } = await handle.read(Buffer.alloc(32), 0, 32, 0);
  await handle.close();
  // Only what is a picture by its content is opened as one: a drawing can take minutes.
  const picture = pictureTypeOf(buffer);
  const type = picture ?? typeAsNamed(name, sent);
  const thumbnailKey = picture
    ? await thumbnails(() => thumbnailOf(path))
    : type.startsWith('video/')
      ? await thumbnails(async () => thumbnailOf((await frameOf(path)) ?? FILM))
      : undefined;
  return { name, type, format: extensionFor(type) ?? extensionOf(name), size, key, thumbnailKey };
}

/** Errors of the parser are the sender's fault, but come without a status. */
async function* wellFormed(parts: AsyncIterable<any>): AsyncIterable<any> {
  try {
    yield* parts;
  } catch (error) {
    throw (error as { statusCode?: number }).statusCode ? error : badRequest('The upload is incomplete');
  }
}

/** Takes in the parts of a multipart request; they become records once all of them have arrived. */
export async function receive(parts: AsyncIterable<any>, owner: { condo?: string; createdBy: string }): Promise<Partial<FileRecord>[]> {
  const received: Partial<FileRecord>[] = [];
  const keys: (string | undefined)[] = [];
  try {
    for await (const part of wellFormed(parts)) {
      if (part.type !== 'file') continue;
      const name = nameOf(part.filename);
      const key = newKey(extensionOf(name));
      keys.push(key, key + ARRIVING);
      await pipeline(wellFormed(part.file), createWriteStream(join(folder, key + ARRIVING)));
      if (part.file.truncated) throw new Failure(413, 'The file is too large');
      await rename(join(folder, key + ARRIVING), join(folder, key));
      const file = await keep(key, name, part.mimetype);
      keys.push(file.thumbnailKey);
      spend(owner.createdBy, 'files', file.size!);
      spend(owner.createdBy, 'records', 1);
      received.push({ ...owner, ...file });
    }
  } catch (error) {
    await Promise.all(keys.map((key) => key && rm(join(folder, key), { force: true })));
    const { code } = error as NodeJS.ErrnoException;
    if (code === 'ENOSPC') throw diskIsFull();
    throw code === 'ECONNRESET' || code === 'ERR_STREAM_PREMATURE_CLOSE' ? badRequest('The upload is incomplete') : error;
  }
  keepNames(folder);
  return received;
}

/** Takes a file away for good. */
export function discard({ _id, key, thumbnailKey }: FileRecord): void {
  files.remove(_id);
  for (const name of [key, thumbnailKey]) if (name) void rm(join(folder, name), { force: true });
}

/** Stores a file that the service writes itself. */
export async function write(name: string, content: Buffer): Promise<FileRecord> {
  const key = newKey(extensionOf(name));
  await writeFile(join(folder, key), content);
  return files.insert({ name, type: typeAsNamed(name, undefined), format: extensionOf(name), size: content.length, key });
}

/** Stores a file that the service draws itself. */
export async function draw(name: string, picture: Sharp, thumbnail?: Sharp): Promise<FileRecord> {
  const key = newKey(extensionOf(name));
  const thumbnailKey = thumbnail && newKey('jpg');
  const [{ size }] = await Promise.all([picture.toFile(join(folder, key)), thumbnail?.toFile(join(folder, thumbnailKey!))]);
  return files.insert({ name, type: typeOf(name), format: extensionOf(name), size, key, thumbnailKey: thumbnailKey ?? key });
}

export async function serveUploads(app: FastifyInstance): Promise<void> {
  app.get<{ Params: { key: string } }>('/files/:key', async (request, reply) => {
    const { key } = request.params;
    if (!/^[0-9a-f]{40}(\.\w{1,8})?$/.test(key)) throw new Failure(404, 'File not found');
    const file = files.one({ key });
    const type = file?.type ?? typeOf(key) ?? 'application/octet-stream';
    const name = encodeURIComponent((file?.name ?? key).toWellFormed()).replace(/['()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`);
    reply.header('content-disposition', `${SHOWN.test(type) ? 'inline' : 'attachment'}; filename*=UTF-8''${name}`);
    // A file never acts as a page of the app. The sandbox would keep browsers from showing a PDF, which can't anyway.
    if (type !== 'application/pdf')
      reply.header('content-security-policy', "default-src 'none'; style-src 'unsafe-inline'; media-src 'self'; img-src 'self'; sandbox");
    reply.header('cache-control', 'private, max-age=31536000, immutable');
    if (!(await sendFile(request, reply, join(folder, key), type))) throw new Failure(404, 'File not found');
    return reply;
  });
}

export function registerMultipart(app: FastifyInstance): void {
  void app.register(multipart, { limits: { fileSize: LARGEST, files: 50, fields: 50 } });
  // The rest of a refused upload is still read, so that its sender gets the answer.
  app.addHook('onSend', async ({ raw }) => void raw.resume());
}
