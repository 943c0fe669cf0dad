import { DAY } from './days';
import { Failure } from './failure';
import { number } from './fields';
import { Table } from './store';

/** What one person may do within a day: far more than anybody does by hand, but too little to overload the service. */
const A_DAY = {
  /** Wrong guesses at numbers that are masked. A thousand numbers can fit the mask of a CPF. */
  guesses: 20,
  /** Codes that open no door. Those printed at the doors are short. */
  codes: 50,
  /** Records sent, and one more for each 1,000 characters in them. */
  records: 50_000,
  /** Calls for help and opened gates. They have an allowance of their own: nobody stays outside for having written much. */
  urgent: 5000,
  /** Notifications, counted for each person who gets one: in a large condo a single comment makes thousands. */
  notifications: 1_000_000,
  /** Bytes of files. */
  files: 20_000_000_000,
};

const spent = new Map<string, { sum: number; at: number }>();
/** The guesses of each person. They are stored, because a restart doesn't undo what somebody has found out. */
const guesses = new Table('guesses', { sum: number({ default: 0 }), at: number({ default: 0 }) });

/** Takes so much of the person's allowance, which refills little by little, and refuses what goes beyond it. */
export function spend(
  person: string,
  what: keyof typeof A_DAY,
  amount: number,
  refusal = 'This is more than one person may do in a day',
): void {
  const key = `${what} ${person}`;
  const now = Date.now();
  const { sum = 0, at = now } = (what === 'guesses' ? guesses.get(person) : spent.get(key)) ?? {};
  // Clocks are put back now and then.
  const back = (Math.max(0, now - at) / DAY) * A_DAY[what];
  const after = Math.max(0, Math.max(0, sum - back) + amount);
  if (after > A_DAY[what]) throw new Failure(429, refusal);
  if (what === 'guesses') guesses.insert({ _id: person, sum: after, at: now });
  else spent.set(key, { sum: after, at: now });
}
