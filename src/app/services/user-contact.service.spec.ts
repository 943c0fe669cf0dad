/*
 * Runs one scenario against both contact services and checks that each builds its addresses on its
 * own API base, wraps list entries in the model and updates with PUT. HttpTestingController holds
 * the requests and answers them in place of a server.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { firstValueFrom } from 'rxjs';
import { API_V1_URL, API_V2_URL } from '../../settings';
import { SessionService } from '@app/core/session.service';
import { UserContact } from '@app/models/contact';
import { UserContactService, UserContactServiceV2 } from './user-contact.service';

it.each([
  [UserContactService, API_V1_URL],
  [UserContactServiceV2, API_V2_URL],
])('reaches the contacts of a person by its version of the API', async (version, base) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), { provide: SessionService, useValue: { token: 'abc' } }],
  });
  const contacts = TestBed.inject(version);
  const service = TestBed.inject(HttpTestingController);
  // Subscribes at once, so the request is already open when expectOne looks for it. Awaiting here
  // would hang, since the answer is flushed only below.
  const list = firstValueFrom(contacts.getUserContacts('u'));
  service.expectOne({ method: 'GET', url: `${base}users/u/contacts` }).flush([{ _id: 'c', firstName: 'Rosa', user: 'u' }]);
  const [rosa] = await list;
  expect(rosa).toBeInstanceOf(UserContact);
  // The answer names the user by the bare id 'u'; the model has to turn it into an object with an
  // `_id`.
  expect(rosa.user?._id).toBe('u');
  contacts.updateUserContact('u', 'c', { firstName: 'Rosa' }).subscribe();
  service.expectOne({ method: 'PUT', url: `${base}users/u/contacts/c` });
});
