import { createHash, createHmac, randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { promisify } from 'node:util';
import { keepNames } from '../engine/disk';
import { Failure } from '../engine/failure';
import { lanes } from '../engine/lanes';
import type { User } from '../records/person';
import { users } from '../records/users';

const derive = promisify<string, Buffer, number, Buffer>(scrypt);

/** New passwords are hashed one at a time, so that people who sign up don't hold up those who sign in. */
const newPasswords = lanes(1);
const guessedPasswords = lanes(1);

export async function hashed(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${(await newPasswords(() => derive(password, salt, 32))).toString('hex')}`;
}

const FREE_GUESSES = 10;
const PAUSE = 3000;
const MOST_WAITING = 3;
/** For each account, the wrong passwords since the last right one, and the tries that wait for an answer. */
const guesses = new Map<string, { wrong: number; waiting: number; turn: Promise<unknown> }>();

/** Checks a password. After ten wrong ones an account gets its answers one by one, each after a pause. Other accounts don't notice. */
export async function isPassword(user: User, password: string): Promise<boolean> {
  const tries = guesses.get(user._id) ?? { wrong: 0, waiting: 0, turn: Promise.resolve() };
  guesses.set(user._id, tries);
  if (tries.wrong >= FREE_GUESSES) {
    if (tries.waiting >= MOST_WAITING) throw new Failure(429, 'Too many wrong passwords. Try again in a moment');
    tries.waiting++;
    tries.turn = tries.turn.then(() => pause(PAUSE));
    await tries.turn;
    tries.waiting--;
  }
  const [salt, hash] = (user.password ?? '').split(':').map((part) => Buffer.from(part, 'hex'));
  // Counted before the check, so that tries which arrive together all count.
  tries.wrong++;
  const isRight = !!hash && timingSafeEqual(await guessedPasswords(() => derive(password, salt!, 32)), hash);
  if (isRight) guesses.delete(user._id);
  return isRight;
}

let secret = '';
const LENGTH_OF_SECRET = 64;

/** Tokens are signed with a secret of the data folder, so they outlive a restart without being stored. */
export function openAccounts(folder: string): void {
  const path = join(folder, 'secret');
  secret = existsSync(path) ? readFileSync(path, 'utf8') : '';
  // A full disk may have kept the name of the file without its content. Anybody could sign tokens with an empty secret.
  if (secret.length < LENGTH_OF_SECRET) {
    secret = randomBytes(LENGTH_OF_SECRET / 2).toString('hex');
    writeFileSync(path, secret, { mode: 0o600, flush: true });
    keepNames(folder);
  }
  checked.clear();
}

/** Good until the password changes or the account goes. */
export const tokenOf = (user: User): string =>
  `${user._id}.${createHmac('sha256', secret)
    .update(`${user._id}:${user.password ?? ''}`)
    .digest('hex')}`;

function byToken(token: string): User | undefined {
  const user = users.get(token.slice(0, token.lastIndexOf('.')));
  const expected = Buffer.from(user ? tokenOf(user) : '');
  const given = Buffer.from(token);
  return user && !user.removedAt && given.length === expected.length && timingSafeEqual(given, expected) ? user : undefined;
}

/** Credentials that were right, with the password hash of that time: hashing anew for each request is slow. */
const checked = new Map<string, string>();

/** Checks that are running. An app that starts sends the same credentials several times at once: they count as one try. */
const running = new Map<string, Promise<boolean>>();

function areRight(credentials: string, user: User, password: string): Promise<boolean> {
  const key = `${credentials} ${user.password}`;
  const result = running.get(key) ?? isPassword(user, password).finally(() => running.delete(key));
  running.set(key, result);
  return result;
}

async function byPassword(credentials: string): Promise<User> {
  const bytes = Buffer.from(credentials, 'base64');
  const utf8 = bytes.toString('utf8');
  const plain = utf8.includes('\ufffd') ? bytes.toString('latin1') : utf8;
  const colon = plain.indexOf(':');
  const user = users.one({ email: plain.slice(0, Math.max(colon, 0)).trim().toLowerCase() });
  if (!user) throw new Failure(401, 'UNREGISTERED_USER: no account has this e-mail');
  const password = plain.slice(colon + 1);
  // The header can say the same in many ways: with blanks, or in letters of another case.
  const key = createHash('sha256').update(`${user._id}:${password}`).digest('hex');
  if (!user.password || checked.get(key) !== user.password) {
    if (user.mustActivate && !user.password) throw new Failure(401, 'INACTIVE_USER: the account waits for its activation');
    if (!(await areRight(key, user, password))) throw new Failure(401, 'INVALID_CREDENTIALS: wrong password');
    if (checked.size > 10_000) checked.clear();
    checked.set(key, user.password!);
  }
  if (user.mustActivate) throw new Failure(401, 'INACTIVE_USER: the account waits for its activation');
  return user;
}

/** The person who sends the request. */
export async function signedIn(authorization: string | undefined): Promise<User> {
  const [, scheme = '', value = ''] = /^(\w+) +(\S+)/.exec(authorization ?? '') ?? [];
  if (scheme.toLowerCase() === 'basic') return byPassword(value);
  const user = scheme.toLowerCase() === 'bearer' ? byToken(value) : undefined;
  if (!user) throw new Failure(401, 'UNAUTHORIZED: sign in first');
  return user;
}
