import { digitsOf, formatCurrency } from './formatters';

/** The most digits with which the sum of a condo's amounts is exact to the cent. */
const MOST_DIGITS = 12;

/** An amount as it's being typed: its digits are centavos. */
export function formatTypedMoney(text: string): string {
  return formatCurrency((text.includes('-') ? '-' : '') + digitsOf(text).slice(0, MOST_DIGITS));
}

/** The amount that a money field shows: 1234.56 for "R$ 1.234,56". Such a field writes one point at most, whatever the amount. */
export function amountIn(text: string): number {
  const plain = text
    .replace(/[^\d.,-]/g, '')
    .replace('.', '')
    .replace(',', '.');
  return Number.parseFloat(plain) || 0;
}

/** What such a field holds for an amount. */
export function writeMoney(amount: number): string {
  return formatCurrency(amount.toFixed(2));
}

/** Adds amounts in whole cents: 0.1 and 0.2 are 0.3. */
export function sumOf(amounts: Iterable<number>): number {
  let cents = 0;
  for (const amount of amounts) cents += Math.round(amount * 100);
  return cents / 100;
}
