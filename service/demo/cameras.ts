/*
 * Plays the part of network cameras, so that the app can be tried without real ones. Seeding
 * stores one camera record for each view, with an address on this service and, where a maker is
 * given, a new sign-in. A request to such an address finds its record by that address, has to pass
 * the maker's kind of sign-in, and then gets a JPEG drawn for that moment, an error status or no
 * answer at all. The scenes keep no state: what moves is worked out from the clock.
 */
import type { FastifyInstance } from 'fastify';
import { createHash, randomBytes } from 'node:crypto';
import sharp from 'sharp';
import { localNow } from '../engine/days';
import type { RecordOf } from '../engine/store';
import { escapeHtml } from '../engine/text';
import { cameras } from '../resources/cameras';

type Camera = RecordOf<typeof cameras.fields>;

/**
 * The scenes and labels use fixed coordinates within this frame, so a new size means redrawing
 * them.
 */
const SIZE = { width: 640, height: 360 };
/**
 * Made once as the module loads: the challenge and the check of its answer must use the same
 * value, and after a restart clients are challenged anew.
 */
const NONCE = randomBytes(12).toString('base64');

/** Swings from 0 to 1 and back in so many seconds. */
const swing = (seconds: number): number => Math.abs(((Date.now() / 1000 / seconds) % 2) - 1);

/**
 * The car nears in 9 seconds and backs away in another 9, growing from scale 0.6 to 1.3. Halfway
 * it stands at 225, 205 with scale 0.95.
 */
const garage =
  (): string => `<path d="M0 360L150 150h340l150 210z" fill="#868e96"/><rect x="150" y="40" width="340" height="112" fill="#343a40"/>
  <g transform="translate(${320 - 190 * swing(9)} ${150 + 110 * swing(9)}) scale(${0.6 + 0.7 * swing(9)})"><path d="M0 34l24-30h70l28 30 18 6v30H-14V40z" fill="#c2255c"/><path d="M18 32l14-20h50l16 20z" fill="#a5d8ff"/><circle cx="18" cy="70" r="13"/><circle cx="104" cy="70" r="13"/></g>`;
const lobby =
  (): string => `<rect y="250" width="640" height="110" fill="#d4a373"/><rect x="220" y="50" width="200" height="200" fill="#a5d8ff" stroke="#495057" stroke-width="8"/><path d="M320 50v200" stroke="#495057" stroke-width="6"/>
  <g transform="translate(${60 + 500 * swing(12)} 130)"><circle r="20" fill="#8d5524"/><path d="M-22 26h44v80h-44z" fill="#1c7ed6"/><path d="M-12 106v70M12 106v70" stroke="#343a40" stroke-width="14"/></g>`;
const pool =
  (): string => `<rect y="90" width="640" height="270" fill="#e9d8a6"/><path d="M60 330L150 130h340l90 200z" fill="#22b8cf"/><path d="M160 ${170 + 30 * swing(2)}q80-16 160 0t160 0" fill="none" stroke="#fff" stroke-width="4"/>
  <circle cx="${200 + 240 * swing(7)}" cy="${230 + 12 * swing(1)}" r="22" fill="#ff922b" stroke="#fff" stroke-width="5"/>`;

/** What each shows; the last two are there for what people see of a camera that fails. */
const VIEWS: Record<string, { name: string; manufacturer?: string; draw?: () => string; status?: number }> = {
  garagem: { name: 'Portão da garagem', manufacturer: 'INTELBRAS', draw: garage },
  entrada: { name: 'Entrada social', manufacturer: 'HIKVISION', draw: lobby },
  piscina: { name: 'Piscina', draw: pool },
  quadra: { name: 'Quadra (em manutenção)', status: 503 },
  subsolo: { name: 'Subsolo (sem sinal)' },
};

/**
 * Gives both the stored address of a view and, with ":view", the route's pattern, so the two stay
 * in step.
 */
const addressOf = (view: string): string => `/demo/cameras/${view}`;

/** The cameras' ids by what they show. Their sign-ins are made up anew each time. */
export function seedCameras(condo: string, createdBy: string): Record<string, string> {
  const ids = Object.entries(VIEWS).map(([view, { name, manufacturer }]) => {
    // Without a maker this is undefined, which spreads to nothing, and the camera is open to all.
    const signIn = manufacturer && { user: 'app', password: randomBytes(9).toString('base64') };
    return [view, cameras.insert({ condo, createdBy, name, manufacturer, snapshotUrl: addressOf(view), ...signIn })._id];
  });
  return Object.fromEntries(ids);
}

function takePicture(name: string, scene: string): Promise<Buffer> {
  // The name is escaped because it becomes part of the SVG's markup.
  const label = (x: number, anchor: string, text: string): string =>
    `<text x="${x}" y="26" text-anchor="${anchor}" font-family="DejaVu Sans, Arial, sans-serif" font-size="17" fill="#fff">${escapeHtml(text)}</text>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE.width}" height="${SIZE.height}"><rect width="100%" height="100%" fill="#ced4da"/>${scene}
    <rect width="100%" height="38" opacity=".55"/>${label(14, 'start', name)}${label(626, 'end', localNow().format('DD/MM/YYYY HH:mm:ss'))}</svg>`;
  return sharp(Buffer.from(svg)).jpeg({ quality: 70 }).toBuffer();
}

/**
 * Joins with colons as HTTP Digest asks; a missing part counts as empty text.
 */
const md5 = (...parts: (string | undefined)[]): string => createHash('md5').update(parts.join(':')).digest('hex');

/** Each maker's cameras want to be asked in their own way. */
function challengeFor({ manufacturer, user, password }: Camera, url: string, authorization = ''): string | undefined {
  if (!manufacturer) return undefined;
  if (manufacturer !== 'INTELBRAS') {
    return authorization === `Basic ${btoa(`${user}:${password}`)}` ? undefined : 'Basic realm="camera"';
  }
  const realm = 'Login, camera 1';
  // Reads one field of the Digest header, quoted or not: nc=00000001 gives 00000001.
  const sent = (name: string): string | undefined => new RegExp(`\\b${name}="?([^",]*)`).exec(authorization)?.[1];
  // The hash is built on the nonce held here, not the one sent, so an answer to an older nonce
  // fails and brings a new challenge.
  const answer = md5(md5(user, realm, password), NONCE, sent('nc'), sent('cnonce'), 'auth', md5('GET', url));
  return sent('response') === answer ? undefined : `Digest realm="${realm}", qop="auth-int,auth", nonce="${NONCE}", opaque=""`;
}

/** The demonstration's cameras: phones ask them for pictures as they ask real ones. */
export function serveDemoCameras(app: FastifyInstance): void {
  app.get<{ Params: { view: string } }>(addressOf(':view'), async ({ params, url, headers }, reply) => {
    // The whole address must match, so one with a query string finds no camera and gets 404.
    const [camera] = cameras.find(({ snapshotUrl }) => snapshotUrl === url);
    const view = VIEWS[params.view];
    if (!camera || !view) return reply.code(404).send();
    const challenge = challengeFor(camera, url, headers.authorization);
    if (challenge) return reply.code(401).header('www-authenticate', challenge).send();
    if (view.status) return reply.code(view.status).send();
    // Fastify then sends nothing, and the phone waits as it would for a camera without signal.
    if (!view.draw) return reply.hijack();
    return reply
      .type('image/jpeg')
      .header('cache-control', 'no-store')
      .send(await takePicture(camera.name!, view.draw()));
  });
}
