import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { Camera } from '@app/models/camera';
import { randomHex } from '@app/util/random';

const BASIC = ['HIKVISION', 'HIKVISION_DVR', 'ALPHADIGI', 'DGUARD', 'INTELBRAS'];
const DIGEST = ['INTELBRAS'];

const hash = (...parts: string[]): string => bytesToHex(md5(utf8ToBytes(parts.join(':'))));
const quoted = (text: string): string => `"${text.replace(/["\\]/g, '\\$&')}"`;

/** The members of a challenge as they stand there, without their quotes. A quoted one may hold commas. */
function membersOf(challenge: string): Map<string, string> {
  const members = challenge.matchAll(/(\w+)\s*=\s*(?:"((?:[^"\\]|\\.)*)"|([^\s,]*))/g);
  return new Map([...members].map(([, name, inQuotes, plain]) => [name.toLowerCase(), inQuotes ?? plain]));
}

/** The headers by which one camera is asked for its pictures, as its maker wants it. */
export class CameraSignIn {
  private readonly clientNonce = randomHex(16);
  private count = 0;

  constructor(private readonly camera: Camera) {}

  /** The first try. It fails for a password with characters that no such header can carry. */
  first(): string | undefined {
    const { manufacturer = '', user = '', password = '' } = this.camera;
    return BASIC.includes(manufacturer) ? `Basic ${btoa(`${user}:${password}`)}` : undefined;
  }

  /** The answer to a refusal, for cameras that take another one. */
  answerTo(challenge: string | undefined): string | undefined {
    const { manufacturer = '', snapshotUrl, user = '', password = '' } = this.camera;
    if (!challenge || !DIGEST.includes(manufacturer)) {
      return undefined;
    }
    const members = membersOf(challenge);
    const [realm, nonce, offered] = ['realm', 'nonce', 'qop'].map((name) => members.get(name) ?? '');
    const { pathname, search } = new URL(snapshotUrl);
    const uri = pathname + search;
    const qop = offered.split(/[\s,]+/).includes('auth') ? 'auth' : offered;
    const count = (++this.count).toString(16).padStart(8, '0');
    const response = hash(hash(user, realm, password), nonce, count, this.clientNonce, qop, hash('GET', uri));
    return [
      `Digest username=${quoted(user)}`,
      `realm="${realm}"`,
      `nonce="${nonce}"`,
      `uri="${uri}"`,
      `response="${response}"`,
      `qop=${qop}`,
      `nc=${count}`,
      `cnonce="${this.clientNonce}"`,
    ].join(', ');
  }
}
