/*
 * Checks which queries the feed sends, first with its filter untouched and then for three periods
 * counted from a fixed date. The feed runs on a stubbed session and service, and the last call of
 * the mock is compared after each load.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { SessionService } from '@app/core/session.service';
import { User } from '@app/models/user';
import { LostAndFoundService } from '@app/services/lost-and-found.service';
import { LostAndFoundFeed } from './lost-and-found-feed';

// Restores the real clock even when the test fails halfway.
afterEach(() => vi.useRealTimers());

it('asks for what was found since the day on which the period begins here', async () => {
  // Only Date is faked, so timers still run. The late hour shows that periods begin at midnight,
  // and the 31st that a shorter month is clamped: one month earlier is 28 February.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 31, 22, 30) });
  const getLostAndFound = vi.fn((_condo: string, _query: object) => of({ items: [] }));
  const user = new User({ _id: 'caio', condosGatekeeper: ['c1'], defaultCondo: { _id: 'c1' } });
  TestBed.configureTestingModule({
    providers: [
      { provide: SessionService, useValue: { user } },
      { provide: LostAndFoundService, useValue: { getLostAndFound } },
    ],
  });
  const feed = TestBed.runInInjectionContext(() => new LostAndFoundFeed());
  const rest = { $populate: 'picture', $sort: '-status -createdAt', $limit: 5, $page: 0 };

  await feed.list.load();
  expect(feed.isFiltered(), 'what has just been found is listed').toBe(false);
  expect(getLostAndFound).toHaveBeenLastCalledWith('c1', { status: 'PENDING', ...rest });

  for (const [searchDate, $gte] of [
    ['LAST_WEEK', new Date(2026, 2, 24)],
    ['LAST_MONTH', new Date(2026, 1, 28)],
    ['LAST_YEAR', new Date(2025, 2, 31)],
  ] as const) {
    feed.filter.setValue({ searchText: 'Chave (azul ', searchStatus: '', searchDate });
    await feed.applyFilter();
    expect(feed.isFiltered()).toBe(true);
    // The typed text loses its trailing space, and its parenthesis is escaped to be matched
    // literally.
    const title = { $regex: 'Chave \\(azul', $options: 'i' };
    expect(getLostAndFound).toHaveBeenLastCalledWith('c1', { title, foundAt: { $gte }, ...rest });
  }
});
