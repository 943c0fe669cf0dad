/*
 * Feeds Actions with requests made of plain observables and replaces Dialogs by two mocks, so that
 * what a user would be told can be read from their calls. The cases cover the text after a
 * failure, the lists going out of date after a lost answer, and an overlay that fails to load. The
 * last one leaves Actions aside and calls latestOf directly.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { defer, of, throwError } from 'rxjs';
import { beforeEach, expect, it, vi } from 'vitest';
import { ConnectionError, RequestTimeoutError } from '@app/models/app-error';
import { Action, Actions, latestOf } from './actions';
import { Dialogs } from './dialogs';
import { OVERLAYS } from './overlays';

const RETRY = 'Não deu certo, tente novamente';
const GONE = { error: 'RECORD_GONE: Record not found' };

const failure = vi.fn();
const alert = vi.fn();

beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(console, 'log').mockReturnValue();
  TestBed.configureTestingModule({ providers: [{ provide: Dialogs, useValue: { failure, alert } }] });
});

// Rows without a third value expect the error's own text instead of the action's.
it.each<[Action<unknown>['failure'], object, string?]>([
  [RETRY, {}, RETRY],
  [() => ({ message: RETRY }), {}, RETRY],
  [RETRY, GONE],
  [() => RETRY, GONE],
  [() => ({ title: 'Erro', message: RETRY }), GONE],
])(
  'offers another try only where it helps: %j, %j',
  async (texts, error, said = 'Este registro foi apagado ou não está mais disponível para você.') => {
    const request = () => throwError(() => new HttpErrorResponse({ status: 404, error }));
    await TestBed.inject(Actions).run({ request, failure: texts });
    const [toast, dialog] = [failure.mock.calls[0]?.[0], alert.mock.calls[0]?.[0].message];
    expect(toast ?? dialog).toBe(said);
  },
);

it('has the lists read anew by whoever leaves a page on which an answer got lost', async () => {
  const page = document.body.appendChild(document.createElement('div'));
  page.className = 'ion-page';
  const actions = TestBed.inject(Actions);
  const read = vi.fn();
  actions.recordsOutdated.subscribe(read);
  // Status 0 stands for a request without an answer, 400 for one that the service refused.
  const fail = (status: number) => () => throwError(() => new HttpErrorResponse({ status }));
  const leaveAfter = async (...requests: Action<unknown>['request'][]) => {
    for (const request of requests) await actions.run({ request, failure: false });
    page.dispatchEvent(new Event('ionViewWillLeave'));
    return read.mock.calls.length;
  };
  // The mock is never cleared, so the counts add up: a refusal adds nothing, a success after a
  // lost answer takes the page off the list, and only the last call emits.
  expect([await leaveAfter(fail(400)), await leaveAfter(fail(0), () => of('saved')), await leaveAfter(fail(0))]).toEqual([0, 0, 1]);
  page.remove();
});

it('ends what succeeded although its overlay could not be loaded', async () => {
  vi.spyOn(OVERLAYS, 'loadings').mockRejectedValue(new Error('No line'));
  // Brings back the real Dialogs, since the mock has no method for loading.
  TestBed.overrideProvider(Dialogs, { useFactory: () => new Dialogs(), deps: [] });
  const outcome = await TestBed.inject(Actions).run({ loading: 'Salvando...', request: () => of('saved') });
  expect(outcome).toEqual({ done: true, value: 'saved' });
});

it('brings what an open list has missed once there is a line', async () => {
  vi.useFakeTimers();
  const answers = [throwError(() => new ConnectionError()), throwError(() => new RequestTimeoutError()), of('new')];
  // Each subscription takes the next answer, so 'new' arrives only if both failures led to another
  // try.
  const latest = latestOf(defer(() => answers.shift()!));
  await vi.advanceTimersByTimeAsync(3000);
  vi.useRealTimers();
  expect(await latest).toBe('new');
});
