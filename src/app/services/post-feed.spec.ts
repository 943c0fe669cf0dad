import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { Events } from '@app/core/events';
import { SessionService } from '@app/core/session.service';
import { AdviceOccurrence } from '@app/models/occurrence';
import { Query } from '@app/util/query';
import { OccurrenceService } from './occurrence.service';
import { PostFeed } from './post-feed';
import { PushNotificationService } from './push-notification.service';

it('reads again the listed posts that others have changed: all of them after a time without pushes', async () => {
  const items = ['one', 'two'].map((_id) => new AdviceOccurrence({ _id }));
  const getOccurrences = vi.fn((_condo: string, _query: Query) => of({ items, count: items.length }));
  TestBed.configureTestingModule({
    providers: [
      { provide: SessionService, useValue: { user: { defaultCondo: { _id: 'c' } } } },
      { provide: OccurrenceService, useValue: { getOccurrences } },
      { provide: PushNotificationService, useValue: { feedNotifications: [] } },
    ],
  });
  const feed = TestBed.runInInjectionContext(() => new PostFeed({ type: 'ADVICE' }));
  await feed.load();
  const readAfter = (id?: string) => {
    getOccurrences.mockClear();
    TestBed.inject(Events).publish('POST-CHANGED', id);
    return getOccurrences.mock.calls.map(([, { _id }]) => _id);
  };
  expect([readAfter('two'), readAfter('older'), readAfter()]).toEqual([[{ $in: ['two'] }], [], [{ $in: ['one', 'two'] }]]);
});
