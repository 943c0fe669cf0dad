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

function expressionOf(sent: string, isLoose: boolean): RegExp | undefined {
  const pattern = sent.replace(/^\^?\.\*|\.\*\$?$/g, '');
  if (pattern.replace(SIGNS, '') !== '') return undefined;
  try {
    return new RegExp(pattern, isLoose ? 'i' : '');
  } catch {
    return undefined;
  }
}
