/*
 * Checks which request the feed of ads makes for a given filter. A fake service notes the scope
 * and the query of a call and answers with an empty page, so the test can compare the last call
 * with what the filter should turn into. It goes through one's own ads, then the lifting of the
 * filter, then the public ads.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { SessionService } from '@app/core/session.service';
import { User } from '@app/models/user';
import { ClassificadoService } from '@app/services/classificado.service';
import { Query } from '@app/util/query';
import { AdFeed, NO_FILTER } from './ad-feed';

it('asks for the ads of the condo, of the person, or of all condos', async () => {
  const asked: [string, Query][] = [];
  // Returns a handler that remembers its scope: a condo id for the ads of one condo, "all" for the
  // public ones.
  const answer = (scope: string) => (query: Query) => {
    asked.push([scope, query]);
    return of({ items: [] });
  };
  const ads = { getCondoAdvertises: (condo: string, query: Query) => answer(condo)(query), getAllAdvertises: answer('all') };
  const user = new User({ _id: 'bruno', condos: ['c1'], defaultCondo: { _id: 'c1' } });
  TestBed.configureTestingModule({
    providers: [
      { provide: SessionService, useValue: { user } },
      { provide: ClassificadoService, useValue: ads },
    ],
  });
  // AdFeed calls inject while it is built, so it needs an injection context.
  const feed = TestBed.runInInjectionContext(() => new AdFeed());

  // The city is set on purpose: outside the public ads it must not reach the query.
  await feed.applyFilter({ ...NO_FILTER, adType: 'MY_ADS', category: 'PET', state: 'NEW', city: 'Itu', $sort: 'price' });
  const ofCondo = { $populate: expect.any(Array), $limit: 10, $page: 0 };
  expect(asked.pop()).toEqual([
    'c1',
    { ...ofCondo, $and: [{ createdBy: 'bruno' }, { category: 'PET' }, { state: 'NEW' }], $sort: 'price' },
  ]);

  // What a pull takes back, the scope aside.
  feed.liftFilter();
  // Lifting the filter changes the signal alone; the next request comes from applyFilter.
  expect(feed.filter()).toEqual({ ...NO_FILTER, adType: 'MY_ADS' });

  await feed.applyFilter({ ...NO_FILTER, adType: 'PUBLIC_ADS', term: 'x', city: 'Itu', state: 'USED' });
  const like = ($regex: string) => ({ $regex, $options: 'i' });
  // No $populate here, and the city is matched by a pattern that takes accents: the "u" of "Itu"
  // becomes a set of its variants.
  expect(asked.pop()).toEqual([
    'all',
    {
      $and: [{ $or: [{ title: like('x') }, { description: like('x') }] }, { $or: [{ city: like('It[u,ü,ú,ù]') }] }, { state: 'USED' }],
      $sort: '-createdAt',
      $limit: 10,
      $page: 0,
    },
  ]);
});
