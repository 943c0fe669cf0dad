/*
 * Checks that money texts and numbers turn into each other without loss, and that sums don't pick
 * up binary fractions.
 */
import { describe, expect, it } from 'vitest';
import { amountIn, formatTypedMoney, sumOf, writeMoney } from './money';

describe('amounts of money', () => {
  it.each([
    ['R$ 1.234,50', 1234.5],
    ['R$ -1.234,50', -1234.5],
    ['R$ 1234.567,89', 1234567.89],
    ['R$ 0,07', 0.07],
    ['R$ 5', 5],
    ['', 0],
  ])('reads %j as %d', (text, amount) => expect(amountIn(text)).toBe(amount));

  it.each([0, 0.07, 12.5, -200, 1234567.89])('writes %d so that it is read the same', (amount) =>
    expect(amountIn(writeMoney(amount))).toBe(amount),
  );

  // Twenty digits are cut to twelve before the last two become centavos, and a minus typed
  // anywhere moves to the front.
  it.each([
    [' R$ 1.234,56 ', 'R$ 1.234,56'],
    ['1234-', 'R$ -12,34'],
    ['12345678901234567890', 'R$ 1234567.890,12'],
    ['R$', ''],
  ])('shows %j as %j while it is typed', (typed, shown) => expect(formatTypedMoney(typed)).toBe(shown));

  it('adds whole centavos', () => {
    expect(sumOf([0.1, 0.2])).toBe(0.3);
    expect(sumOf([1.1, 2.2, -0.3])).toBe(3);
    expect(sumOf([])).toBe(0);
  });
});
