import { expect, it } from 'vitest';
import { castFields, list, text } from './fields';

it('keeps the right one of two numbers that look alike under their masks', () => {
  const sent = { phones: ['11900001111', '119****4321'] };
  const stored = { phones: ['11987654321', '11912344321'] };
  expect(castFields({ phones: list(text({ mask: 'phone' })) }, sent, stored)).toEqual({ phones: ['11900001111', '11912344321'] });
});
