import { expect, it } from 'vitest';
import { randomHex } from './random';

it('draws hexadecimal digits', () => {
  expect(randomHex(16)).toMatch(/^[0-9a-f]{16}$/);
});
