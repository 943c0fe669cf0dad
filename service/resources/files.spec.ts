/*
 * Tests uploads and downloads against one running service: who may use a file, how its content is
 * served, and what remains after broken transfers or a restart. Most tests upload through the API
 * as a named person and then fetch the address from the answer without credentials. The service
 * and its data directory are shared, so file counts are compared with a count taken beforehand. A
 * restart changes the service's address, so addresses from earlier answers don't outlive it.
 */
import { once } from 'node:events';
import { cpSync, readdirSync } from 'node:fs';
import { connect } from 'node:net';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import sharp from 'sharp';
import { expect, it, vi } from 'vitest';
import { files } from '../records/files';
import { HOME, PASSWORD, start } from '../testing';

const service = await start();
const { as, with: withHeader } = service;
/**
 * Every entry goes under the same field name, "file". An empty type stands for a sender that
 * doesn't say what it sends.
 */
const form = (...files: [content: BlobPart, name: string, type: string][]): FormData => {
  const data = new FormData();
  for (const [content, name, type] of files) data.append('file', new Blob([content], { type }), name);
  return data;
};
const picture = await sharp({ create: { width: 900, height: 600, channels: 3, background: '#08f' } })
  .jpeg()
  .toBuffer();

it('takes pictures whatever their sender calls them, and shows them to image elements', async () => {
  // The first file claims "jpeg", which is no media type, and the second claims nothing; both must
  // come back as image/jpeg.
  const { body } = await as('bruno').post(
    `condos/${HOME}/files/upload?faceCrop=true`,
    form([new Uint8Array(picture), '2024-05-01T12:00:00.000Z.jpeg', 'jpeg'], [new Uint8Array(picture), 'file1699', '']),
  );
  expect(body).toMatchObject([
    { type: 'image/jpeg', tags: [] },
    { type: 'image/jpeg', name: 'file1699' },
  ]);
  const image = await fetch(body[0].url);
  expect(image.headers.get('content-type')).toBe('image/jpeg');
  expect(image.headers.get('x-content-type-options')).toBe('nosniff');
  expect((await image.arrayBuffer()).byteLength).toBe(picture.length);
  // The picture is 900 pixels wide, so a width of 480 shows that the thumbnail was really scaled
  // down.
  const { width } = await sharp(Buffer.from(await (await fetch(body[0].thumbnail)).arrayBuffer())).metadata();
  expect(width).toBe(480);
  // Carla didn't upload the picture, so she may not change it. Bruno did, but even he can't point
  // its record at another address: of his values the tags are taken and the url stays.
  expect((await as('carla').put(`files/${body[0]._id}`, { tags: ['ata'] })).status).toBe(403);
  expect((await as('bruno').put(`files/${body[0]._id}`, { tags: ['ata'], url: 'http://evil', name: 'x' })).body).toMatchObject({
    tags: ['ata'],
    url: body[0].url,
  });
});

it('shows a file to nobody who only knows its id', async () => {
  const [letter] = (await as('carla').post(`condos/${HOME}/files/upload`, form(['secret', 'carta.pdf', 'application/pdf']))).body;
  // A word of the record that reads like the id doesn't mean that it holds the file already.
  await as('bruno').put('users/bruno', { occupation: letter._id });
  // Naming a file in a record of one's own would otherwise be a way to get at it, so Bruno is
  // refused both as a profile picture and among his unit's documents.
  expect((await as('bruno').put('users/bruno', { picture: letter._id })).status).toBe(400);
  expect((await as('bruno').put(`condos/${HOME}/residences/u101/documents`, { documents: [letter._id] })).status).toBe(400);
  const documents = `condos/${HOME}/residences/u202/documents`;
  expect((await as('carla').put(documents, { documents: [letter._id] })).status).toBe(200);
  const seen = async (name: string) => (await as(name).get(`condos/${HOME}/residences/u202?$select=documents`)).body.documents;
  // Carla and Gil see the list; for the other three the field is missing from the answer.
  expect([await seen('carla'), await seen('gil'), await seen('caio'), await seen('davi'), await seen('bruno')]).toEqual([
    [letter._id],
    [letter._id],
    undefined,
    undefined,
    undefined,
  ]);
  // The others of the household send the whole list back.
  await as('ana').put(`condos/${HOME}/residences/u202/users/bruno`);
  // Bruno belongs to the unit by now, so he may send back a list with a letter that he didn't
  // upload.
  expect((await as('bruno').put(documents, { documents: [letter._id] })).status).toBe(200);
  // Inserted straight into the collection, which spares 200 uploads. The list sent next leaves the
  // letter out, yet the letter still counts: 200 + 1 is over the limit.
  const others = Array.from({ length: 200 }, () => files.insert({ createdBy: 'carla' })._id);
  expect((await as('carla').put(documents, { documents: others })).status, 'with the letter, one too many').toBe(400);
});

it('sends parts of a video to players', async () => {
  const { body } = await as('ana').post('files/upload', form(['0123456789', 'a.mp4', 'video/mp4']));
  // Both ends of a range are included: bytes 2 to 4 of "0123456789" are the three characters
  // "234".
  const part = await fetch(body[0].url, { headers: { range: 'bytes=2-4' } });
  expect([part.status, part.headers.get('content-range'), await part.text()]).toEqual([206, 'bytes 2-4/10', '234']);
  // Ten bytes end at position 9, so a range from 10 on has nothing to give.
  expect((await fetch(body[0].url, { headers: { range: 'bytes=10-' } })).status).toBe(416);
  // These ten characters are no real video, and still the thumbnail address must answer with a
  // picture.
  expect((await fetch(body[0].thumbnail)).headers.get('content-type')).toBe('image/jpeg');
});

it('keeps nothing of an upload that is broken off', async () => {
  const kept = () => readdirSync(join(service.dataDir, 'files')).length;
  const before = kept();
  const phone = connect(Number(new URL(service.url).port), 'localhost');
  // The head promises 9,000,000 bytes and about 100,000 follow, so the service goes on waiting for
  // the rest and the upload stays open while the test looks at the disk.
  const head = [
    'POST /api/v1/files/upload HTTP/1.1',
    'host: localhost',
    `authorization: Basic ${btoa(`ana@moradix.test:${PASSWORD}`)}`,
    'content-type: multipart/form-data; boundary=b',
    'content-length: 9000000',
  ];
  const part = ['--b', 'content-disposition: form-data; name="file"; filename="a.mp4"'];
  phone.write([...head, '', ...part, '', 'x'.repeat(100_000)].join('\r\n'));
  // The half-written file must be on disk before the copy is made, or the copy would hold nothing
  // to clean up.
  await vi.waitFor(() => expect(kept()).toBe(before + 1), 20_000);
  // What a power cut would leave at this moment.
  const cut = join(service.dataDir, 'cut');
  cpSync(join(service.dataDir, 'files'), join(cut, 'files'), { recursive: true });
  for (const name of ['records.mdb', 'secret']) cpSync(join(service.dataDir, name), join(cut, name));
  phone.destroy();
  // First case: the connection breaks while the service runs, and it removes the partial file
  // itself.
  await vi.waitFor(() => expect(kept()).toBe(before), 20_000);
  // Second case: the service starts on a copy that still holds the partial file, and must have
  // removed it once it is up.
  await service.restart(cut);
  expect(readdirSync(join(cut, 'files'))).toHaveLength(before);
  await service.restart();
});

it('takes a download that is broken off for no error', async () => {
  // The spy still lets messages through to the console, so an unexpected error can be read in the
  // test's output.
  const log = vi.spyOn(console, 'error');
  const { body } = await as('ana').post('files/upload', form(['x'.repeat(5_000_000), 'a.txt', 'text/plain']));
  const { port, pathname } = new URL(body[0].url);
  for (let wait = 0; wait < 20; wait++) {
    const phone = connect(Number(port), 'localhost');
    phone.write(`GET ${pathname} HTTP/1.1\r\nHost: localhost\r\n\r\n`);
    await once(phone, 'connect');
    // The pauses grow from 0 to 4.75 milliseconds, so the connections break at different moments
    // of the transfer.
    await pause(wait / 4);
    phone.destroy();
  }
  // Errors may be logged after the last connection is gone; without this pause the check could
  // come too early.
  await pause(100);
  expect(log).not.toHaveBeenCalled();
});

it('calls a file by a name that reads as it ends', async () => {
  // U+202E turns the direction of the text after it, so the first name would be displayed as if it
  // ended in "exe.pdf". The second loses its folders, and the third has nothing left and gets a
  // default name.
  const names = ['conta\u202efdp.exe', '../../ata.pdf', '\u202e'];
  const { body } = await as('ana').post('files/upload', form(...names.map((name) => ['x', name, ''] as [string, string, string])));
  expect(body.map(({ name }: { name: string }) => name)).toEqual(['contafdp.exe', 'ata.pdf', 'arquivo']);
});

it.each([
  ['page.html', 'text/html', '<script>alert(1)</script>'],
  ['picture.svg', 'image/svg+xml', '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><script>alert(1)</script></svg>'],
  ['picture.png', 'image/png', '<script>alert(1)</script>'],
])('never lets %s run as a page of the app', async (name, type, content) => {
  const { body } = await as('ana').post('files/upload', form([content, name, type]));
  const { headers } = await fetch(body[0].url);
  // The policy forbids loading anything and the sandbox keeps scripts from running, even if a
  // browser opens the address as a page.
  expect(headers.get('content-security-policy')).toMatch(/default-src 'none'.*sandbox/);
  expect(headers.get('x-content-type-options')).toBe('nosniff');
  // The PNG may be shown in place: with nosniff, a browser keeps to the declared type and doesn't
  // take its markup for a page.
  if (!type.endsWith('png')) expect(headers.get('content-disposition')).toMatch(/^attachment/);
});

it('refuses strangers, other bodies and guessed addresses', async () => {
  expect((await withHeader().post('files/upload', form(['x', 'x.txt', 'text/plain']))).status).toBe(401);
  expect((await as('ana').post('files/upload', {})).status).toBe(400);
  // Neither body has a closing boundary: the first ends before the headers of its part are
  // complete, the second in the middle of the file.
  for (const body of ['cut off', 'content-disposition: form-data; name="file"; filename="x.txt"\r\n\r\ncut off']) {
    const cut = new Blob(['--b\r\n', body], { type: 'multipart/form-data; boundary=b' });
    expect((await as('ana').post('files/upload', cut)).status).toBe(400);
  }
  // Decoded, the path is "../secret", a file that lies beside the "files" folder in the data
  // directory.
  expect((await withHeader().get('/files/..%2Fsecret')).status).toBe(404);
});

it('are found from within a text after the service has moved', async () => {
  const { body } = await as('ana').post('files/upload', form(['x', 'x.png', 'image/png']));
  // Looks like a file of the service but has another host, so it must come through the move
  // unchanged.
  const elsewhere = `<img src="http://elsewhere.example/files/${'0'.repeat(40)}.png" />`;
  await as('ana').post(`condos/${HOME}/occurrences`, {
    type: 'ADVICE',
    title: 'x',
    descriptionHtml: `<img src="${body[0].url}" />${elsewhere}`,
  });
  const before = service.url;
  await service.restart();
  // Were the address the same, the comparison below would prove nothing.
  expect(service.url).not.toBe(before);
  const [notice] = (await as('ana').get(`condos/${HOME}/occurrences`)).body;
  expect(notice.descriptionHtml).toBe(`<img src="${body[0].url.replace(before, service.url)}" />${elsewhere}`);
});
