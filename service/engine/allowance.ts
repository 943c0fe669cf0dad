import { Failure } from './failure';

/** What one person may do within a day: far more than anybody does by hand, and too little to wear out the service. */
const A_DAY = {
  /** Numbers of others that are looked up: nobody tries out all that fit a mask. */
  lookups: 300,
  /** Records sent, and one more for each 1,000 signs of them. */
  records: 50_000,
  /** Notifications that reach others, counted for each of them: in a large condo a single comment makes thousands. */
  notifications: 1_000_000,
  /** Bytes of files. */
  files: 20_000_000_000,
};

const DAY = 24 * 3600_000;
const spent = new Map<string, { sum: number; at: number }>();

/** Takes so much of the person's allowance, which comes back little by little; refuses what goes beyond it. */
export function spend(person: string, what: keyof typeof A_DAY, amount: number): void {
  const key = `${what} ${person}`;
  const now = performance.now();
  const { sum, at } = spent.get(key) ?? { sum: 0, at: now };
  const after = Math.max(0, sum - ((now - at) / DAY) * A_DAY[what]) + amount;
  if (after > A_DAY[what]) throw new Failure(429, 'This is more than one person may do in a day');
  spent.set(key, { sum: after, at: now });
}
