/*
 * Checks the services of a condo against a fake HTTP backend: the address and body that a call
 * sends, and what becomes of the answer. Each test subscribes first, since a request goes out only
 * then, and catches it with `expectOne`. Where the result matters, it flushes an answer and awaits
 * the promise. The services and the backend come from one testing module, set up anew before each
 * test.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { firstValueFrom } from 'rxjs';
import { API_V1_URL } from '../../settings';
import { CondoContactService } from './condo-contact.service';
import { CondoService } from './condo.service';
import { OccurrenceService } from './occurrence.service';
import { ResidenceService } from './residence.service';
import { SessionService } from '@app/core/session.service';

const CONDO = `${API_V1_URL}condos/c`;

describe('the services of a condo', () => {
  let condos: CondoService;
  let contacts: CondoContactService;
  let occurrences: OccurrenceService;
  let residences: ResidenceService;
  let service: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: SessionService, useValue: { token: 'abc', authorizationHeader: '' } },
      ],
    });
    condos = TestBed.inject(CondoService);
    contacts = TestBed.inject(CondoContactService);
    occurrences = TestBed.inject(OccurrenceService);
    residences = TestBed.inject(ResidenceService);
    service = TestBed.inject(HttpTestingController);
  });

  it('send an empty text where the service expects no body', () => {
    condos.addCondoUser('c', 'u').subscribe();
    // No answer is flushed in this test, as only the requests count. Joining sends an empty text,
    // while the post of an admin sends an empty object, which comes from the table of posts.
    expect(service.expectOne({ method: 'PUT', url: `${CONDO}/users/u` }).request.body).toBe('');
    condos.addAdminToCondo('c', 'u').subscribe();
    expect(service.expectOne({ method: 'PUT', url: `${CONDO}/users/u/admins` }).request.body).toEqual({});
  });

  it('find a member in a list of one', async () => {
    // The promise is awaited only after the flush. Awaiting it first would wait for an answer that
    // this same function has yet to give.
    const idsOf = async (answer: object | null) => {
      const member = firstValueFrom(condos.getCondoUserById('c', 'u'));
      service.expectOne(`${CONDO}/users/u`).flush(answer);
      return (await member)?.id;
    };
    expect(await idsOf([{ _id: 'u' }])).toBe('u');
    expect(await idsOf({ _id: 'u' })).toBe('u');
    // An empty list has no first entry, so the service yields null, and `?.` makes that undefined.
    expect(await idsOf([])).toBeUndefined();
  });

  it('reveal one masked field', async () => {
    // The empty `$and` must leave no trace in the address expected below.
    const revealed = firstValueFrom(contacts.getCondoContactUnmaskedField('c', 'k', 'phones', { $select: 'phones', $and: [] }));
    service.expectOne(`${CONDO}/contacts/k/lgpd/phones?$select=phones`).flush({ _id: 'k', phones: ['11'] });
    // The answer carries the field under its own name, and the call hands over its value alone, as
    // `data`.
    expect(await revealed).toEqual({ data: ['11'] });
  });

  it('hand over a page with the total of the list, and no total when none came', async () => {
    const totalOf = async (headers: Record<string, string>) => {
      const page = firstValueFrom(residences.getResidences('c', { $limit: 1 }));
      service.expectOne(`${CONDO}/residences?$limit=1`).flush([{ _id: 'r', type: 'OTHER' }], { headers });
      const { count, items } = await page;
      // A plain record has no `isOther`, so this call also proves that the items were built as
      // residences.
      return [count, items[0].isOther()];
    };
    // The total is read from a header and therefore stays text: '40', not 40. Without the header
    // it is null, not the length of the page, which would be 1.
    expect(await totalOf({ count: '40' })).toEqual(['40', true]);
    expect(await totalOf({})).toEqual([null, true]);
  });

  it('fail when a list is no list', async () => {
    const list = firstValueFrom(residences.getResidencesFromCondo('c'));
    // The flush answers with a successful status, so it is the shape of the body alone that has to
    // make the list fail.
    service.expectOne(`${CONDO}/residences`).flush({ error: 'later' });
    await expect(list).rejects.toThrow();
  });

  it('read what is registered under a residence as the query says', async () => {
    const page = firstValueFrom(residences.getPets('c', 'r', { $sort: '-name' }));
    service.expectOne(`${CONDO}/residences/r/pets?$sort=-name`).flush([{ _id: 'p' }], { headers: { count: '1' } });
    expect(await page).toMatchObject({ count: '1', items: [{ _id: 'p' }] });
  });

  it('add one document as a list', () => {
    residences.addDocument('c', 'r', 'f').subscribe();
    expect(service.expectOne(`${CONDO}/residences/r/documents`).request.body).toEqual({ documents: ['f'] });
  });

  it('keep the place of an occurrence of an unknown kind', async () => {
    const list = firstValueFrom(occurrences.getCondoOccurrences('c'));
    service.expectOne(`${CONDO}/occurrences`).flush([{ type: 'ADVICE' }, { type: 'NEWS' }, { type: 'ADVICE' }]);
    // The unknown kind leaves undefined in its slot: three records give three entries, and the
    // second advice stays at index 2. Filtering it out would move that one to index 1.
    expect((await list).map((occurrence) => occurrence?.type)).toEqual(['ADVICE', undefined, 'ADVICE']);
  });

  it('change only the moderation of comments', () => {
    occurrences.disableCommentsOnOccurrence('c', 'o').subscribe();
    // The whole body is compared, so the test also fails when another field is sent along.
    expect(service.expectOne(`${CONDO}/occurrences/o`).request.body).toEqual({
      params: { commentsModeration: 'REQUIRED' },
    });
  });
});
