import { Subject } from 'rxjs';
import { beforeEach, describe, expect, it } from 'vitest';
import type { PageAnswer } from './paged-list';
import { Timeline } from './timeline';

type Entry = { _id: string; createdAt: string };
const entry = (n: number): Entry => ({ _id: String(n), createdAt: String(n).padStart(3, '0') });
/** From n down to m, as the service lists them. */
const down = (n: number, m: number): Entry[] => Array.from({ length: n - m + 1 }, (_, index) => entry(n - index));

describe('Timeline', () => {
  let requests: { page: number; answer: Subject<PageAnswer<Entry>> }[];
  let timeline: Timeline<Entry>;
  const answer = async (index: number, entries: Entry[], count = 100) => {
    requests[index].answer.next({ items: entries, count: String(count) });
    await new Promise((resolve) => setTimeout(resolve));
  };
  const fail = async (index: number) => {
    requests[index].answer.error(new Error('offline'));
    await new Promise((resolve) => setTimeout(resolve));
  };
  const shown = () =>
    timeline
      .entries()
      .map(({ _id }) => _id)
      .join(' ');

  beforeEach(() => {
    requests = [];
    timeline = new Timeline<Entry>((page) => {
      const subject = new Subject<PageAnswer<Entry>>();
      requests.push({ page, answer: subject });
      return subject;
    });
  });

  it('puts the first page above what was added meanwhile, and later pages above that', async () => {
    void timeline.load();
    timeline.add(entry(31));
    await answer(0, down(30, 21));
    // Sent again, because its answer got lost.
    timeline.add(entry(30));
    expect(shown()).toBe('21 22 23 24 25 26 27 28 29 30 31');
    void timeline.older();
    await answer(1, down(21, 12));
    expect(shown()).toMatch(/^12 13 .* 20 21 22 .* 31$/);
    expect(timeline.hasOlder()).toBe(true);
    void timeline.older();
    await answer(2, [entry(11)]);
    expect(requests.map(({ page }) => page)).toEqual([0, 1, 2]);
    expect(timeline.hasOlder()).toBe(false);
  });

  it('leaves no gap after a deletion, and looks further where a page brings nothing new', async () => {
    void timeline.load();
    await answer(0, down(30, 21));
    timeline.remove(entry(25));
    void timeline.older();
    expect(requests[1].page).toBe(0);
    const left = down(30, 20).filter(({ _id }) => _id !== '25');
    await answer(1, left);
    expect(shown()).toMatch(/^20 21/);
    void timeline.older();
    await answer(2, left);
    expect(requests[3].page).toBe(2);
    // Without an answer it would fail in the midst of another test.
    await answer(3, []);
  });

  it('leaves no gap where others have deleted', async () => {
    void timeline.load();
    await answer(0, down(30, 21), 30);
    void timeline.older();
    // 29 and 28 are gone.
    await answer(1, down(18, 9), 28);
    await answer(2, down(27, 19), 28);
    expect(requests.map(({ page }) => page)).toEqual([0, 1, 0]);
    expect(shown()).toMatch(/^19 20 21/);
  });

  it('takes in what others have written, and begins anew where more is new than a page holds', async () => {
    void timeline.load();
    await answer(0, down(30, 21));
    void timeline.older();
    await answer(1, down(20, 11));
    void timeline.catchUp();
    // 28 is gone.
    await answer(2, [entry(32), entry(31), ...down(30, 22).filter(({ _id }) => _id !== '28')], 101);
    expect(shown()).toMatch(/^11 12 .* 27 29 30 31 32$/);
    void timeline.older();
    expect(requests[3].page).toBe(2);
    await answer(3, down(12, 3), 101);
    void timeline.catchUp();
    await answer(4, down(50, 41), 120);
    expect([shown(), timeline.hasOlder()]).toEqual([
      down(50, 41)
        .map(({ _id }) => _id)
        .reverse()
        .join(' '),
      true,
    ]);
  });

  it('takes a refresh in place of a first page that is late or failed', async () => {
    void timeline.load();
    void timeline.refresh();
    await answer(1, down(3, 1), 3);
    await answer(0, down(2, 1), 2);
    expect(shown()).toBe('1 2 3');
    expect([timeline.status.isSuccess(), timeline.hasOlder()]).toEqual([true, false]);
    const refreshed = timeline.refresh();
    await fail(2);
    expect(await refreshed).toBe(false);
    expect([shown(), timeline.status.isSuccess()]).toEqual(['1 2 3', true]);
    timeline.add(entry(5));
    void timeline.refresh();
    timeline.add(entry(6));
    await answer(3, down(5, 1), 5);
    expect(shown()).toBe('1 2 3 4 5 6');
    void timeline.load();
    await fail(4);
    expect(timeline.status.isError()).toBe(true);
  });
});
