import { spend } from './allowance';
import { type Mask, shownOf } from './masks';

/** Numbers that end in two check digits. A thousand real ones fit such a mask; of other numbers, at least ten thousand do. */
const HAS_CHECK_DIGITS = /^(\d{11}|\d{14})$/;
const costOf = (mask: Mask, number: string): number => (mask === 'document' && HAS_CHECK_DIGITS.test(number) ? 1 : 0.1);

/** Letters and digits alone: people type numbers with and without their punctuation. */
const bare = (value: unknown): string => String(value).replace(/[^\p{L}\p{N}]/gu, '');

/** Counts what one search tells a person about the numbers that they see masked. */
export class Guesses {
  /** The sent numbers that fit the mask of a stored one, and what each costs. */
  private readonly fitting = new Map<string, number>();
  private isRight = false;

  /** Tests whether a number is one of those sent. */
  test(mask: Mask, sent: unknown[]): (number: unknown) => boolean {
    const byMask = new Map<string, Set<string>>();
    for (const one of sent) {
      const shown = shownOf(mask, one);
      byMask.set(shown, (byMask.get(shown) ?? new Set()).add(bare(one)));
    }
    return (number) => {
      const candidates = byMask.get(shownOf(mask, number));
      if (!candidates) return false;
      for (const one of candidates) this.fitting.set(one, costOf(mask, one));
      const isRight = candidates.has(bare(number));
      this.isRight ||= isRight;
      return isRight;
    };
  }

  /** Charges the guesses before the answer is sent. */
  charge(person: string): void {
    const cost = [...this.fitting.values()].reduce((sum, one) => sum + one, 0);
    if (!cost) return;
    spend(person, 'guesses', cost);
    // A single right number costs nothing: the sender knew it.
    if (this.isRight && this.fitting.size === 1) spend(person, 'guesses', -cost);
  }
}
