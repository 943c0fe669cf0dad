/*
 * Matches file names, media types and first bytes with each other. One table serves both
 * directions: a name's extension leads to a type, and a bare type leads back to an extension.
 * Pictures can also be recognised without the table, by their leading bytes alone, whatever the
 * file is called.
 */
import { extname } from 'node:path';

/**
 * The order counts: the search for an extension takes the first entry of a type, so `image/jpeg`
 * gives `jpg`, not `jpeg` or `jfif`.
 */
const TYPES: Record<string, string> = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript; charset=utf-8',
  css: 'text/css; charset=utf-8',
  json: 'application/json',
  webmanifest: 'application/manifest+json',
  map: 'application/json',
  txt: 'text/plain; charset=utf-8',
  csv: 'text/csv; charset=utf-8',
  svg: 'image/svg+xml',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  jfif: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  avif: 'image/avif',
  heic: 'image/heic',
  heif: 'image/heif',
  tiff: 'image/tiff',
  bmp: 'image/bmp',
  ico: 'image/x-icon',
  mp4: 'video/mp4',
  m4v: 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
  '3gp': 'video/3gpp',
  avi: 'video/x-msvideo',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  aac: 'audio/aac',
  ogg: 'audio/ogg',
  oga: 'audio/ogg',
  wav: 'audio/wav',
  amr: 'audio/amr',
  weba: 'audio/webm',
  pdf: 'application/pdf',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  odt: 'application/vnd.oasis.opendocument.text',
  ods: 'application/vnd.oasis.opendocument.spreadsheet',
  zip: 'application/zip',
  vcf: 'text/x-vcard',
  woff: 'font/woff',
  woff2: 'font/woff2',
  ttf: 'font/ttf',
  wasm: 'application/wasm',
};

export const extensionOf = (name: string): string => extname(name).slice(1).toLowerCase();
export const typeOf = (name: string): string | undefined => TYPES[extensionOf(name)];
/**
 * The charset is cut off the known types only: `text/html` finds `html`, but a type sent with its
 * parameters finds nothing.
 */
export const extensionFor = (type: string): string | undefined =>
  Object.entries(TYPES).find(([, known]) => known.split(';')[0] === type)?.[0];

/** The type of a picture, as its first bytes tell it. Drawings (SVG) aren't among them. */
export function pictureTypeOf(start: Buffer): string | undefined {
  // Latin-1 makes one character of each byte, so positions in the string are byte offsets.
  const signs = start.toString('latin1', 0, 32);
  if (signs.startsWith('\xff\xd8\xff')) return 'image/jpeg';
  if (signs.startsWith('\x89PNG')) return 'image/png';
  if (signs.startsWith('GIF8')) return 'image/gif';
  // `[^]` also matches a line break, which a byte of the length may happen to be.
  if (/^RIFF[^]{4}WEBP/.test(signs)) return 'image/webp';
  if (/^(II\*\0|MM\0\*)/.test(signs)) return 'image/tiff';
  // The main brand may be a general one such as `mif1`, with `avif` only further on in these 32
  // bytes.
  if (/^[^]{4}ftyp(avif|avis|he[iv][cmsx]|mif1|msf1)/.test(signs)) return signs.includes('avif') ? 'image/avif' : 'image/heic';
  return undefined;
}
