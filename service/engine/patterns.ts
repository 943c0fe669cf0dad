import { badRequest } from './failure';
import { folded } from './text';

const SIGNS = /\\[^a-zA-Z0-9]|\\[dwsDWS]|\[(?:\\.|[^\]\\])+\]|[^\\[\](){}*+?|]/gsy;
const LONGEST = 500;

/**
 * A search pattern of a client. Only signs, classes, "." and anchors count: without repetition and
 * alternatives no pattern can keep the service busy. Names match with and without their accents.
 */
export function patternTest(sent: unknown, options: unknown, path: string): (value: unknown) => boolean {
  if (typeof sent !== 'string' || sent.length > LONGEST) throw badRequest(`"${path}" has no valid pattern`);
  const pattern = sent.replace(/^\^?\.\*|\.\*\$?$/g, '');
  if (pattern.replace(SIGNS, '') !== '') throw badRequest(`"${path}" has no valid pattern`);
  let expression: RegExp;
  try {
    expression = new RegExp(pattern, options === 'i' ? 'i' : '');
  } catch {
    throw badRequest(`"${path}" has no valid pattern`);
  }
  return (value) => {
    if (typeof value !== 'string') return typeof value === 'number' && expression.test(String(value));
    return expression.test(value) || (options === 'i' && /[^\x00-\x7f]/.test(value) && expression.test(folded(value)));
  };
}
