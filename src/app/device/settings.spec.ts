/*
 * Checks that a choice is held in memory while storage refuses access, and that storage takes over
 * again afterwards.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { keepSetting, readSetting } from './settings';

afterEach(() => {
  vi.restoreAllMocks();
  localStorage.clear();
});

it('holds a choice until the app is closed where the browser keeps none', () => {
  const refuse = () => {
    throw new DOMException('', 'SecurityError');
  };
  const storage = vi.spyOn(globalThis, 'localStorage', 'get').mockImplementation(refuse);
  expect(readSetting('hour')).toBe('');
  keepSetting('hour', '9');
  expect(readSetting('hour')).toBe('9');

  storage.mockRestore();
  // A write that succeeds drops the held "9", which would otherwise be read first.
  keepSetting('hour', '');
  expect([readSetting('hour'), localStorage.length]).toEqual(['', 0]);
});
