/*
 * Checks what safeAddress makes of typed links: web and relative addresses pass, while a script
 * scheme yields undefined.
 */
import { expect, it } from 'vitest';
import { safeAddress } from './browser';

it.each([
  ['https://padaria.test', 'https://padaria.test'],
  ['www.padaria.test/pão', 'https://www.padaria.test/pão'],
  ['files/contrato.pdf', 'files/contrato.pdf'],
  ['javascript:alert(1)', undefined],
])('%s leads to %s', (typed, address) => expect(safeAddress(typed)).toBe(address));
