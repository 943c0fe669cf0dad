import { spend } from './allowance';
import { type Mask, shownOf } from './masks';

/** A number that ends in two check digits: of those that fit its mask a thousand are real, of others at least ten thousand. */
const HAS_CHECK_DIGITS = /^(\d{11}|\d{14})$/;
const costOf = (mask: Mask, number: string): number => (mask === 'document' && HAS_CHECK_DIGITS.test(number) ? 1 : 0.1);

/** Letters and digits alone: people type numbers with and without their punctuation. */
const bare = (value: unknown): string => String(value).replace(/[^\p{L}\p{N}]/gu, '');

/** What one search tells somebody of the numbers that they see masked. */
export class Guesses {
  /** Those sent that fit the mask of a number, and what each costs. */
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

  /** Counts them before anything is answered. */
  charge(person: string): void {
    const cost = [...this.fitting.values()].reduce((sum, one) => sum + one, 0);
    if (!cost) return;
    spend(person, 'guesses', cost);
    // Whoever sends the right number alone knows it.
    if (this.isRight && this.fitting.size === 1) spend(person, 'guesses', -cost);
  }
}
