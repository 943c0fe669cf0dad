import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { SecureStore } from '@app/device/secure-store';
import { User } from '@app/models/user';
import { SessionService } from './session.service';

describe('SessionService', () => {
  let stored: Map<string, unknown>;
  let get: (key: string) => Promise<unknown>;
  let session: SessionService;

  beforeEach(() => {
    stored = new Map();
    get = async (key) => stored.get(key);
    const store = {
      get: (key: string) => get(key),
      set: async (key: string, value: unknown) => void stored.set(key, value),
      remove: async (key: string) => void stored.delete(key),
    };
    TestBed.configureTestingModule({ providers: [{ provide: SecureStore, useValue: store }] });
    session = TestBed.inject(SessionService);
  });

  it('keeps the credentials of the sign-in until the session is cleared, and the first access for good', async () => {
    session.saveLocalNotFirstAccess(true);
    session.clearSession();
    session.saveAuthorizationOnLocalData('ana@x.com', 'maçã');
    expect(atob(session.authorizationHeader)).toBe('ana@x.com:maçã');
    session.saveAuthorizationOnLocalData('ana@x.com', 'maçã€');
    const bytes = Uint8Array.from(atob(session.authorizationHeader), (character) => character.charCodeAt(0));
    expect(new TextDecoder().decode(bytes)).toBe('ana@x.com:maçã€');

    session.authorizationHeader = '';
    await session.loadSessionFromLocalData();
    expect(session.authorizationHeader).not.toBe('');

    session.clearSession();
    await session.loadSessionFromLocalData();
    expect([session.authorizationHeader, session.token]).toEqual(['', '']);
    expect(await session.loadNotFirstAccess()).toBe(true);
  });

  it('changes nothing when one of the two reads fails', async () => {
    session.token = 'current';
    get = async (key) => {
      if (key === 'token') throw new Error('locked');
      return 'stored';
    };
    await expect(session.loadSessionFromLocalData()).rejects.toThrow('locked');
    expect([session.authorizationHeader, session.token]).toEqual(['', 'current']);
  });

  it('tells every listener of each assignment, the same record included', () => {
    const heard: (User | undefined)[] = [];
    session.userChangedEmmitter.subscribe((user) => heard.push(user));
    const user = new User({ _id: 'u1' });
    const narrow = vi.spyOn(user, 'filterResidencesByDefaultCondo');
    session.user = user;
    session.user = user;
    session.clearSession();
    expect(heard).toEqual([undefined, user, user, undefined]);
    expect(narrow).toHaveBeenCalledTimes(2);
  });

  it('stays in the condo of a tapped notification when a newer record comes, for as long as the person may', () => {
    const record = (...condos: string[]) => new User({ _id: 'u1', condos: condos.map((_id) => ({ _id })), defaultCondo: { _id: 'a' } });
    const user = record('a', 'b');
    user.changeDefaultCondo(user.condos[1]);
    session.user = user;
    session.renew(record('a', 'b'));
    expect(session.user.defaultCondo?._id).toBe('b');
    session.renew(record('a'));
    expect(session.user.defaultCondo?._id).toBe('a');
    session.clearSession();
    session.renew(record('a'));
    expect(session.user, 'signed out meanwhile').toBeUndefined();
  });
});
