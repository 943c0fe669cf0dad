/*
 * Drives a `PostFeed` of notices against a stubbed service whose answer the test swaps, and checks
 * how `POST-CHANGED` events bring the list up to date. The helper `follow` sets the next answer,
 * publishes the ids, moves the fake clock on by 100 ms and expects a single request.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { Events } from '@app/core/events';
import { SessionService } from '@app/core/session.service';
import { AdviceOccurrence } from '@app/models/occurrence';
import { OccurrenceService } from './occurrence.service';
import { PostFeed } from './post-feed';
import { PushNotificationService } from './push-notification.service';

afterEach(() => void vi.useRealTimers());

it('follows what others write, change and remove, with one question for all that comes together', async () => {
  vi.useFakeTimers();
  // The first letter of a title is the id, so 'Água' and 'Água quente' are the same post, 'Á',
  // before and after an edit.
  const posts = (...titles: string[]) => titles.map((title) => new AdviceOccurrence({ _id: title[0], title }));
  let items = posts('Luz', 'Água');
  const getOccurrences = vi.fn(() => of({ items, count: items.length }));
  TestBed.configureTestingModule({
    providers: [
      { provide: SessionService, useValue: { user: { defaultCondo: { _id: 'c' } } } },
      { provide: OccurrenceService, useValue: { getOccurrences } },
      { provide: PushNotificationService, useValue: { feedNotifications: [] } },
    ],
  });
  const feed = TestBed.runInInjectionContext(() => new PostFeed({ type: 'ADVICE' }));
  await feed.load();
  const follow = async (present: AdviceOccurrence[], ...ids: (string | undefined)[]) => {
    items = present;
    // Forgets the requests of `load` and of earlier steps, so that the count below is this step's
    // own.
    getOccurrences.mockClear();
    ids.forEach((id) => TestBed.inject(Events).publish('POST-CHANGED', id));
    await vi.advanceTimersByTimeAsync(100);
    expect(getOccurrences).toHaveBeenCalledTimes(1);
    return feed.list.items().map(({ title }) => title);
  };
  const [untouched] = feed.list.items();
  expect(await follow(posts('Gás', 'Luz', 'Água quente'), 'G', 'Á')).toEqual(['Gás', 'Luz', 'Água quente']);
  // `toBe` compares identity: the answer held a new object for 'Luz' as well, but 'L' was not
  // among the published ids.
  expect(feed.list.items()[1], 'whose card nobody else has changed').toBe(untouched);
  expect(await follow(posts('Gás', 'Luz'), 'Á')).toEqual(['Gás', 'Luz']);
  // Without an id the event names no post, and the new title of 'L' has to arrive all the same.
  expect(await follow(posts('Gás', 'Luz volta'), undefined), 'after a time without pushes').toEqual(['Gás', 'Luz volta']);
});
