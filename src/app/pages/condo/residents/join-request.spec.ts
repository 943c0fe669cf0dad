/*
 * Tests JoinRequest against stubbed services that record the name of each outgoing request in a
 * shared array. That array is also the state of the pretended server: what it holds decides
 * whether the person still asks to come in and which unit they live in. A test can therefore play
 * a colleague's answer by pushing a name, and a lost request by listing it in `lost`. The order of
 * the names is what the expectations compare.
 */
import { TestBed } from '@angular/core/testing';
import { defer, firstValueFrom, Observable, of, throwError } from 'rxjs';
import { expect, it } from 'vitest';
import { Dialogs } from '@app/core/dialogs';
import { SessionService } from '@app/core/session.service';
import { Residence } from '@app/models/residence';
import type { ResidenceRole } from '@app/models/residence-role';
import { User } from '@app/models/user';
import { CondoService } from '@app/services/condo.service';
import { ResidenceService } from '@app/services/residence.service';
import { RequestAnsweredError } from '@app/pages/condo/residences/residence-membership';
import { JoinRequest } from './join-request';

const UNIT = { _id: 'r' };

/** @param sent the names of the requests that go out; those in `lost` fail */
function request(sent: string[], lost: string[] = []): JoinRequest {
  // Recording waits for the subscription. JoinRequest builds its chain of requests up front, so
  // without defer a request behind a failed one would be recorded although it never went out. A
  // failing request is recorded too, as the push comes before the error.
  const call = (name: string) => (): Observable<unknown> =>
    defer(() => {
      sent.push(name);
      return lost.includes(name) ? throwError(() => new Error()) : of({});
    });
  // Once the person is in, nobody of that id asks to come in any more.
  const getUsersFromCondo = () =>
    of([new User({ condosRequester: sent.includes('condo') ? [] : ['c'], residencesUser: sent.includes('resident') ? ['r'] : [] })]);
  const getResidenceById = (_condo: string, unit: string) => {
    // `lost` is read anew at each call: once a test empties it, a name recorded by a failed
    // attempt counts as done.
    const isIn = (name: string) => unit === UNIT._id && sent.includes(name) && !lost.includes(name);
    return of(new Residence({ users: isIn('resident') ? ['u'] : [], voter: isIn('owner') ? 'u' : undefined }));
  };
  const residence = {
    getResidenceById,
    approveUserOnResidence: call('resident'),
    // Handing the vote to 'u' is the acceptance itself; any other id means that it is given back,
    // as in 'back to before'.
    changeResidenceVoter: (_condo: string, _unit: string, id: string) => call(id === 'u' ? 'owner' : `back to ${id}`)(),
    removeUserFromResidence: call('out'),
  };
  // The object made from the prototype keeps the service's real methods without running its
  // constructor, and the stubs shadow those that would send something.
  TestBed.configureTestingModule({
    providers: [
      { provide: SessionService, useValue: { user: { defaultCondo: { _id: 'c' } } } },
      { provide: Dialogs, useValue: {} },
      { provide: CondoService, useValue: { getUsersFromCondo, approveUserOnCondo: call('condo') } },
      { provide: ResidenceService, useValue: Object.assign(Object.create(ResidenceService.prototype), residence) },
    ],
  });
  // JoinRequest calls inject() in its field initialisers, so it can't be created outside an
  // injection context.
  return TestBed.runInInjectionContext(() => new JoinRequest());
}

it.each<[ResidenceRole | undefined, string[]]>([
  [undefined, ['condo']],
  ['RESIDENT_ONLY', ['resident', 'condo']],
  ['OWNER_ONLY', ['owner', 'condo']],
  ['OWNER_AND_RESIDENT', ['resident', 'owner', 'condo']],
])('lets a person in as %s', async (role, requests) => {
  const sent: string[] = [];
  await firstValueFrom(request(sent).accept('u', UNIT, role));
  expect(sent).toEqual(requests);
});

it('completes an acceptance of which a part got lost, but none that a colleague has answered', async () => {
  const lost = ['owner'];
  const join = request([], lost);
  // The chain stops at 'owner', so 'condo' isn't sent and the person still counts as a requester
  // for the second try.
  await expect(firstValueFrom(join.accept('u', UNIT, 'OWNER_ONLY'))).rejects.toThrow();
  lost.pop();
  await firstValueFrom(join.accept('u', UNIT, 'OWNER_ONLY'));

  // A colleague has let them in elsewhere.
  TestBed.resetTestingModule();
  const sent: string[] = [];
  const late = request(sent, ['resident']);
  await expect(firstValueFrom(late.accept('u', { _id: 'other' }, 'RESIDENT_ONLY'))).rejects.toThrow();
  // Now the person no longer asks, and the recorded 'resident' puts them in unit 'r'. The failed
  // try was for 'other', so this isn't its half-done state and the refusal is rejected.
  sent.push('condo');
  await expect(firstValueFrom(late.refuse('u'))).rejects.toBeInstanceOf(RequestAnsweredError);

  TestBed.resetTestingModule();
  await expect(firstValueFrom(request(['condo']).accept('u'))).rejects.toBeInstanceOf(RequestAnsweredError);
});

it('takes back what got lost half-way where another unit is chosen then', async () => {
  const sent: string[] = [];
  const lost = ['condo'];
  const join = request(sent, lost);
  const voter = new User({ _id: 'before' });
  await expect(firstValueFrom(join.accept('u', { ...UNIT, voter }, 'OWNER_AND_RESIDENT'))).rejects.toThrow();
  lost.pop();
  // Cuts off the failed 'condo' and leaves ['resident', 'owner']; otherwise the person would no
  // longer count as a requester and the next accept would be rejected.
  sent.splice(sent.indexOf('condo'));
  await firstValueFrom(join.accept('u', { _id: 'other' }, 'RESIDENT_ONLY'));
  expect(sent).toEqual(['resident', 'owner', 'out', 'back to before', 'resident', 'condo']);
});
