/*
 * Checks how `ResidenceMembership` guards, times out and reports a change. Dialogs, residence
 * service and session are replaced by fakes, while the actions that `change` runs through are the
 * real ones, so failures arrive at the shared `alert` mock. Its calls are cleared before each
 * test, because the last test compares the whole list of them.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, of, Subject, throwError } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { Residence } from '@app/models/residence';
import { Dialogs } from '@app/core/dialogs';
import { ResidenceService } from '@app/services/residence.service';
import { SessionService } from '@app/core/session.service';
import { ResidenceMembership } from './residence-membership';

describe('ResidenceMembership', () => {
  const alert = vi.fn();
  const getResidenceById = vi.fn();
  let membership: ResidenceMembership;

  beforeEach(() => {
    vi.clearAllMocks();
    const loading = () => ({ dismiss: () => Promise.resolve() });
    TestBed.configureTestingModule({
      providers: [
        { provide: Dialogs, useValue: { alert, loading } },
        { provide: ResidenceService, useValue: { getResidenceById } },
        { provide: SessionService, useValue: { user: { defaultCondo: { _id: 'c1' } } } },
      ],
    });
    membership = TestBed.inject(ResidenceMembership);
  });

  // The title shows which value of `hasChanged` was handed over, and with it which half of the
  // change failed.
  const failure = (hasChanged: boolean) => ({ title: hasChanged ? 'Only the reading failed' : 'Nothing changed' });

  // The subject stays silent until `next`, which keeps the first change open: the second returns
  // false without calling its request. The last expectation proves that the guard is lifted
  // afterwards.
  it('takes no second change while one is on its way', async () => {
    const answer = new Subject<void>();
    const request = vi.fn(() => answer);
    const first = membership.change({ loading: '', request, failure });
    expect(await membership.change({ loading: '', request, failure })).toBe(false);
    answer.next();
    expect(await first).toBe(true);
    expect(request).toHaveBeenCalledOnce();
    expect(await membership.change({ loading: '', request: () => of(null), failure })).toBe(true);
  });

  it('lets the next change through once a request hangs', async () => {
    vi.useFakeTimers();
    const hanging = membership.change({ loading: '', request: () => NEVER, failure });
    // No `timeout` is passed, so the usual one must end the request within these 10 seconds. The
    // async variant also lets pending promises settle between timers.
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await hanging).toBe(false);
    expect(await membership.change({ loading: '', request: () => of(null), failure })).toBe(true);
    vi.useRealTimers();
  });

  it('tells a refused change from one that only could not be read again', async () => {
    const residence = new Residence({ _id: 'r1', identification: '101', users: [{ _id: 'u1' }] });
    const fails = () => throwError(() => new Error('offline'));
    const reading = () => membership.read('c1', residence, {});
    // Queued for the second change: the first fails in its request, before `reading` is called,
    // and so leaves this answer unused.
    getResidenceById.mockReturnValueOnce(fails());
    await membership.change({ loading: '', request: fails, reading, failure });
    await membership.change({ loading: '', request: () => of(null), reading, failure });
    expect(alert.mock.calls.map(([{ title }]) => title)).toEqual(['Nothing changed', 'Only the reading failed']);
    expect(residence.users).toHaveLength(1);

    // The answer carries no identification, yet '101' must survive, since `read` copies only
    // voter, users and requesters.
    getResidenceById.mockReturnValueOnce(of(new Residence({ _id: 'r1', users: [], voter: { _id: 'u2' } })));
    await membership.change({ loading: '', request: () => of(null), reading, failure });
    expect([residence.identification, residence.users.length, residence.voter?._id]).toEqual(['101', 0, 'u2']);
  });
});
