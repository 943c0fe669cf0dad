import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Observable, of, throwError } from 'rxjs';
import { expect, it } from 'vitest';
import { SessionService } from '@app/core/session.service';
import type { ResidenceRole } from '@app/models/residence-role';
import { CondoService } from '@app/services/condo.service';
import { ResidenceService } from '@app/services/residence.service';
import { JoinRequest } from './join-request';

/** @param sent the names of the requests that go out; those in `lost` fail */
function request(sent: string[], lost: string[] = []): JoinRequest {
  const call = (name: string) => (): Observable<unknown> => {
    sent.push(name);
    return lost.includes(name) ? throwError(() => new Error()) : of({});
  };
  // Once the person is in, nobody of that id asks to come in any more.
  const getUsers = (_: string, { condosRequester }: { condosRequester?: string }) =>
    of({ items: condosRequester && sent.includes('condo') ? [] : [{}] });
  const residence = { approveUserOnResidence: call('resident'), changeResidenceVoter: call('owner') };
  TestBed.configureTestingModule({
    providers: [
      { provide: SessionService, useValue: { user: { defaultCondo: { _id: 'c' } } } },
      { provide: CondoService, useValue: { getUsers, approveUserOnCondo: call('condo') } },
      { provide: ResidenceService, useValue: Object.assign(Object.create(ResidenceService.prototype), residence) },
    ],
  });
  return TestBed.runInInjectionContext(() => new JoinRequest());
}

it.each<[ResidenceRole | undefined, string[]]>([
  [undefined, ['condo']],
  ['RESIDENT_ONLY', ['condo', 'resident']],
  ['OWNER_ONLY', ['condo', 'owner']],
  ['OWNER_AND_RESIDENT', ['condo', 'resident', 'owner']],
])('lets a person in as %s', async (role, requests) => {
  const sent: string[] = [];
  expect(await firstValueFrom(request(sent).accept('u', 'r', role))).toBe(true);
  expect(sent).toEqual(requests);
});

it('completes an acceptance of which a part got lost, but none that a colleague has answered', async () => {
  const lost = ['owner'];
  const join = request([], lost);
  await expect(firstValueFrom(join.accept('u', 'r', 'OWNER_ONLY'))).rejects.toThrow();
  lost.pop();
  expect(await firstValueFrom(join.accept('u', 'r', 'OWNER_ONLY'))).toBe(true);

  TestBed.resetTestingModule();
  expect(await firstValueFrom(request(['condo']).accept('u'))).toBe(false);
});
