import { badRequest } from './failure';
import { patience } from './patience';
import { folded, unaccented } from './text';

const SIGNS = /\\[^a-zA-Z0-9]|\\[dwsDWS]|\[(?:\\.|[^\]\\])+\]|[^\\[\](){}*+?|]/gsy;
const LONGEST = 500;
const LONG = 10_000;

/**
 * Tests texts by a client's search pattern. Only characters, classes, "." and anchors count: without repetition and
 * alternatives no pattern can keep the service busy. People type such characters too, so the text is also looked for as
 * it stands. Names match with and without their accents.
 */
export function patternTest(sent: unknown, options: unknown, path: string): (value: unknown) => boolean {
  if (typeof sent !== 'string' || sent.length > LONGEST) throw badRequest(`"${path}" has no valid pattern`);
  const isLoose = options === 'i';
  const typed = isLoose ? folded(sent) : sent;
  const expression = expressionOf(sent, isLoose);
  const plainExpression = isLoose ? expressionOf(unaccented(sent), isLoose) : undefined;
  const mayGoOn = patience();
  return (value) => {
    if (typeof value !== 'string' && typeof value !== 'number') return false;
    const text = String(value);
    // A query may hold hundreds of patterns: in long texts each of them takes its time.
    if (text.length > LONG) mayGoOn();
    const plain = isLoose ? folded(text) : text;
    return plain.includes(typed) || !!expression?.test(text) || !!plainExpression?.test(plain);
  };
}

/** The letter whose forms a class lists, as "[a,á,à]" does; nothing for one that stands for several. */
function letterOf(members: string): string {
  const [letter = '', ...others] = new Set(folded(members.replace(/[, ]/g, '')));
  return others.length === 0 ? letter : '';
}

/** What somebody has typed, of the pattern that the app made of it. Whatever stands for many characters is left out. */
export const typedIn = (pattern: string): string =>
  pattern.replace(
    /\\([^a-z0-9])|\\.|[.^$]|\[((?:\\.|[^\]\\])+)\]/gi,
    (_, sign: string | undefined, members: string | undefined) => sign ?? letterOf(members ?? ''),
  );

function expressionOf(sent: string, isLoose: boolean): RegExp | undefined {
  const pattern = sent.replace(/^\^?\.\*|\.\*\$?$/g, '');
  if (pattern.replace(SIGNS, '') !== '') return undefined;
  try {
    return new RegExp(pattern, isLoose ? 'i' : '');
  } catch {
    return undefined;
  }
}
