import { Once } from './once';

it('takes the same again for the same call, until that was answered or its life is over', () => {
  vi.useFakeTimers();
  const once = new Once(30_000);
  const gate = () => once.queryFor({ key: 'gate' });
  const first = gate();
  expect(once.queryFor({ key: 'door' })).not.toBe(first);
  vi.advanceTimersByTime(29_000);
  expect(gate()).toBe(first);
  vi.advanceTimersByTime(1000);
  const second = gate();
  expect(second).not.toBe(first);
  once.answered({ key: 'gate' });
  expect(gate()).not.toBe(second);
  vi.useRealTimers();
});
