/*
 * Plays the service for a list with two records a page. Each request is kept with a subject in the
 * order it was made, so a test can answer late, out of order or with an error. Records are single
 * letters, which lets the whole list be compared as one word. Fake timers control the pause before
 * a search and the wait for an answer.
 */
import { Subject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { PageAnswer, PagedList, PageRequest } from './paged-list';

type Item = { _id: string };
const items = (...ids: string[]): Item[] => ids.map((_id) => ({ _id }));

describe('PagedList', () => {
  let requests: (PageRequest & { answer: Subject<PageAnswer<Item>> })[];
  let list: PagedList<Item>;

  const answer = async (index: number, ids: string[], count?: number) => {
    requests[index].answer.next({ items: items(...ids), count });
    // The list goes on in promise callbacks after an answer; advancing by nothing lets these run
    // before the test looks.
    await vi.advanceTimersByTimeAsync(0);
  };
  const shown = () =>
    list
      .items()
      .map(({ _id }) => _id)
      .join('');

  beforeEach(() => {
    vi.useFakeTimers();
    requests = [];
    list = new PagedList<Item>(
      (request) => {
        const subject = new Subject<PageAnswer<Item>>();
        requests.push({ ...request, answer: subject });
        return subject;
      },
      { limit: 2, pause: 300 },
    );
  });

  afterEach(() => void vi.useRealTimers());

  it('skips records that a new one pushed on to the next page', async () => {
    void list.load();
    await answer(0, ['a', 'b'], 3);
    void list.next();
    expect(requests[1].page).toBe(1);
    await answer(1, ['b', 'c'], 4);
    expect(shown()).toBe('abc');
    expect(list.hasMore()).toBe(true);
  });

  it('puts what is new in its place, and nothing else', async () => {
    void list.load();
    await answer(0, ['c', 'b'], 3);
    list.remove('c');
    // Only "b" is listed at first. The answer is cut after the last record already listed: "ba"
    // gives "b", as "a" is left to the next page, while "dcba" gives "dcb".
    for (const [index, page, expected] of [
      [1, ['b', 'a'], 'b'],
      [2, ['d', 'b'], 'db'],
      [3, ['d', 'c', 'b', 'a'], 'dcb'],
    ] as const) {
      void list.catchUp();
      await answer(index, [...page], 4);
      expect(shown()).toBe(expected);
    }
  });

  it.each(['catchUp', 'refresh'] as const)('takes in no record that was taken out while the answer was on its way: %s', async (read) => {
    void list.load();
    await answer(0, ['b', 'a'], 2);
    void list[read]();
    list.remove('b');
    await answer(1, ['c', 'b'], 3);
    // This request exists only because the removal changed the items, which made the list drop the
    // former answer and ask again.
    await answer(2, ['c', 'a'], 2);
    expect(shown()).toBe('ca');
  });

  it('keeps what was made here on top until the next load, also where the filter leaves it out', async () => {
    void list.load();
    await answer(0, ['b'], 1);
    list.addFirst({ _id: 'c' });
    list.addFirst({ _id: 'x' });
    // Once the service has sent "c", it no longer counts as made here, so the second answer
    // without it takes it away. "x" was never sent and stays.
    for (const [index, ids, expected] of [
      [1, ['c', 'b'], 'xcb'],
      [2, ['d', 'b'], 'xdb'],
    ] as const) {
      void list.catchUp();
      await answer(index, [...ids], ids.length);
      expect(shown()).toBe(expected);
    }
    void list.refresh();
    await answer(3, ['d', 'b'], 2);
    expect(shown()).toBe('db');
  });

  it('begins anew where more is new than a page holds, without a page of the former list', async () => {
    void list.load();
    await answer(0, ['b', 'a'], 4);
    void list.next();
    void list.catchUp();
    // None of these is listed, so the cut falls back to the limit of 2. The list then counts as a
    // new run, which is why "z" is dropped afterwards.
    await answer(2, ['f', 'e'], 8);
    await answer(1, ['z'], 4);
    expect(shown()).toBe('fe');
  });

  it('drops the answer of a load that a newer one replaced', async () => {
    void list.load();
    // The search starts a new run at once, though its request waits for the pause: the first
    // answer is already void in between.
    list.searchFor('x');
    await answer(0, ['a'], 1);
    expect(shown()).toBe('');
    await vi.advanceTimersByTimeAsync(300);
    await answer(1, ['x'], 1);
    expect(requests[1].search).toBe('x');
    expect(shown()).toBe('x');
    expect(list.status.isSuccess()).toBe(true);
  });

  it('keeps what it shows when the next page fails, and asks for the same page again', async () => {
    void list.load();
    await answer(0, ['a', 'b'], 3);
    void list.next();
    // The page number only rises with an answer, so the retry asks for page 1 again.
    requests[1].answer.error(new Error());
    await vi.advanceTimersByTimeAsync(0);
    expect(list.nextFailed()).toBe(true);
    void list.next();
    expect(requests[2].page).toBe(1);
    expect(shown()).toBe('ab');
  });

  it('goes on after a full page where the service counts nothing, and skips nothing when one is removed', async () => {
    void list.load();
    await answer(0, ['a', 'b']);
    // One record is left, so the page falls to floor(1 / 2) - 1 = -1 and the next request is for
    // page 0. The second `next` is ignored while the first is on its way.
    list.remove('a');
    void list.next();
    void list.next();
    expect(requests.map(({ page }) => page)).toEqual([0, 0]);
    await answer(1, ['b', 'c']);
    void list.next();
    await answer(2, ['d']);
    expect(shown()).toBe('bcd');
    expect(list.hasMore()).toBe(false);
  });

  it.each(['refresh', 'catchUp'] as const)(
    'keeps what it shows when a refresh fails, without further pages until the next %s',
    async (read) => {
      void list.load();
      await answer(0, ['a', 'b'], 3);
      void list.refresh();
      requests[1].answer.error(new Error());
      await vi.advanceTimersByTimeAsync(0);
      expect([shown(), list.status.isError(), list.hasMore()]).toEqual(['ab', true, false]);
      void list[read]();
      await answer(2, ['x', 'a'], 4);
      expect([shown(), list.hasMore()]).toEqual(['xa', true]);
    },
  );

  it('asks again after a refresh during which something was changed, here or by others', async () => {
    void list.load();
    await answer(0, ['a'], 1);
    void list.refresh();
    // The records stay the same, but the array is a new one, and that is what the refresh
    // compares.
    list.touched();
    // Sends nothing during the refresh and only notes that it is behind; the fourth request
    // follows once the refresh has succeeded.
    void list.catchUp();
    await answer(1, ['old'], 1);
    await answer(2, ['a'], 1);
    expect(shown()).toBe('a');
    await answer(3, ['b', 'a'], 2);
    expect(shown()).toBe('ba');
  });

  it('gives up after ten seconds without an answer', async () => {
    void list.load();
    // The subject stays silent, and the request fails by itself; as no newer load has begun, that
    // failure sets the status.
    await vi.advanceTimersByTimeAsync(10_000);
    expect(list.status.isError()).toBe(true);
  });
});
