/*
 * Checks the requests that UserService sends, and one answer that it reads, without a network.
 * Each test starts a call by subscribing, takes the open request from HttpTestingController and
 * looks at its address, body or headers. A new module before each test keeps requests and services
 * from passing between tests.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { API_V1_URL } from '../../settings';
import { SessionService } from '@app/core/session.service';
import { UserService } from './user.service';

describe('UserService', () => {
  let users: UserService;
  let service: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: SessionService, useValue: { token: 'abc', authorizationHeader: '' } },
      ],
    });
    users = TestBed.inject(UserService);
    service = TestBed.inject(HttpTestingController);
  });

  // Fails unless exactly one request is open. Taking a request also removes it from the open ones,
  // so a test can call this again after its next request.
  const sent = () => service.expectOne(() => true).request;

  it('keeps typed addresses and keys inside their place in the path, encoded once', () => {
    users.resetUserPassword('ana/me?x=ç@casa.com').subscribe();
    // The slash, "?", "=" and "ç" are escaped, while "@" stays readable. Encoding twice would show
    // here as %252F instead of %2F.
    expect(sent().urlWithParams).toBe(`${API_V1_URL}users/ana%2Fme%3Fx%3D%C3%A7@casa.com/reset/`);

    users.changeUserPassword('nova', 'a&b=c+d').subscribe();
    const { urlWithParams, body } = sent();
    // A bare "&" would end the key early, and a bare "+" is commonly read as a space in a query.
    expect(urlWithParams).toBe(`${API_V1_URL}users/activate?activationKey=a%26b%3Dc%2Bd`);
    expect(body).toEqual({ password: 'nova' });
  });

  it('asks for an activation e-mail without credentials', () => {
    users.sendActivationEmail('ana@casa.com').subscribe();
    const { url, headers } = sent();
    expect(url).toBe(`${API_V1_URL}users/ana@casa.com/reactivate/`);
    expect(headers.has('Authorization')).toBe(false);
  });

  it('reads the signed-in person with condos and residences', () => {
    let name = '';
    users.getMe().subscribe((user) => (name = user.firstName));
    // Compares only the beginning, `$populate[0][path]=` in escaped form, so the list of what is
    // read along may change behind it without breaking this test.
    const request = service.expectOne(({ urlWithParams }) => urlWithParams.startsWith(`${API_V1_URL}users/me?$populate%5B0%5D%5Bpath%5D=`));
    // Flushing delivers the answer synchronously, so `name` is set by the next line.
    request.flush({ _id: 'u', firstName: 'Ana' });
    expect(name).toBe('Ana');
  });
});
