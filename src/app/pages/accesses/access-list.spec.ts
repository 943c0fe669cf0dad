/*
 * Tests the access list against a faked service that notes each query in `asked` and gives back
 * what `answer` holds at that moment. A test can therefore swap `answer` between two loads. The
 * list is built anew before each test, with a range from three days ago until today.
 */
import { TestBed } from '@angular/core/testing';
import { Observable, of, throwError } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { SessionService } from '@app/core/session.service';
import { Access } from '@app/models/access';
import { Json } from '@app/models/entity';
import { AccessService } from '@app/services/access.service';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { AccessList } from './access-list';

/**
 * The number goes into the id and the last name, so a search for "Paz 4" also meets 40 to 44.
 */
const access = (n: number, values: Json = {}) =>
  new Access({ _id: String(n), inDate: '2026-03-10', condoContact: { firstName: 'Zoé', lastName: `Paz ${n}` }, ...values });
/**
 * Real time, long enough for the list's `debounceTime(0)` to fire.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 10));

describe('AccessList', () => {
  let asked: Json[];
  let answer: Observable<Access[]>;
  let list: AccessList;

  beforeEach(() => {
    asked = [];
    answer = of(Array.from({ length: 45 }, (_, n) => access(n)));
    // `push` returns the new length, at least 1, so the `&&` in the fake goes on to `answer`.
    TestBed.configureTestingModule({
      providers: [
        { provide: SessionService, useValue: { user: { defaultCondo: { _id: 'home' } } } },
        { provide: AccessService, useValue: { getCondoAccesses: (_: string, query: Json) => asked.push(query) && answer } },
      ],
    });
    const days = { first: dayjs().subtract(3, 'day'), earliest: dayjs().subtract(1, 'year') };
    list = TestBed.runInInjectionContext(() => new AccessList(days, () => ({ $sort: '-createdAt' })));
  });

  afterEach(() => void vi.useRealTimers());

  it('asks once for whole days of this phone, and keeps the first before the last', async () => {
    const day = list.minDate;
    // The earliest day lies before the start, so the start has to move too. Two controls change,
    // yet one query is expected.
    list.endDate.setValue(day);
    await settled();
    const within = (field: string) => ({
      $and: [{ [field]: { $gte: new Date(`${day}T00:00`) } }, { [field]: { $lte: new Date(`${day}T23:59:59.999`) } }],
    });
    expect(asked).toEqual([{ $sort: '-createdAt', $or: [within('inDate'), within('outDate')] }]);
    list.startDate.setValue(list.maxDate());
    expect(list.endDate.value).toBe(list.maxDate());
  });

  it('goes on with the new day where it stands open past midnight', async () => {
    // Just `Date` is faked: timers go on running, and the clock stands one day ahead.
    vi.useFakeTimers({ toFake: ['Date'], now: dayjs().add(1, 'day').toDate() });
    document.dispatchEvent(new Event('visibilitychange'));
    TestBed.tick();
    await list.accesses.load();
    expect(asked[0]['$or'][0].$and[1].inDate.$lte).toEqual(dayjs().endOf('day').toDate());
    expect([list.endDate.value, list.maxDate()]).toEqual([dayjs().format(DAY), dayjs().format(DAY)]);
    // Three days before the old today is four before the new one: the start stayed where it was.
    expect(list.startDate.value).toBe(dayjs().subtract(4, 'day').format(DAY));
  });

  it('grows row by row, and finds among all that is loaded, also what comes later', async () => {
    await list.accesses.load();
    // Counted before growing: 20, then 40, then the 45 there are.
    const counts = [20, 40, 45].map(() => {
      const count = list.rows.shown().length;
      list.rows.more();
      return count;
    });
    expect([counts, list.rows.hasMore()]).toEqual([[20, 40, 45], false]);

    list.filter.lookFor('ZOÉ PAZ 4');
    expect(list.rows.shown().map(({ _id }) => _id)).toEqual(['4', '40', '41', '42', '43', '44']);
    // Capitals don't matter, but accents do: "zoe" doesn't find "Zoé".
    list.filter.lookFor('zoe');
    expect(list.rows.shown()).toEqual([]);
    list.filter.lookFor('saída');
    // The search for "saída" stays on during this load. Access 2 has no entry date and no contact,
    // and is still found as an exit.
    answer = of([access(1), access(2, { inDate: null, outDate: '2026-03-10', condoContact: null })]);
    await list.accesses.load();
    expect(list.rows.shown().map(({ _id }) => _id)).toEqual(['2']);
    answer = throwError(() => new Error('offline'));
    await list.accesses.load();
    expect(list.rows.shown()).toEqual([]);
  });
});
