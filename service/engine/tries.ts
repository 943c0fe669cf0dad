import type { User } from '../records/users';
import { Failure } from './failure';

const MOST_A_DAY = 300;

let today = '';
const tries = new Map<string, number>();

/** Looking people up by their numbers is for those who know them: nobody tries out all that fit a mask. */
export function countTries({ _id }: User, count: number): void {
  const day = new Date().toISOString().slice(0, 10);
  if (day !== today) tries.clear();
  today = day;
  const sum = (tries.get(_id) ?? 0) + count;
  if (sum > MOST_A_DAY) throw new Failure(429, 'Too many numbers were looked up today');
  tries.set(_id, sum);
}
