import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { throwError } from 'rxjs';
import { beforeEach, expect, it, vi } from 'vitest';
import { Action, Actions } from './actions';
import { Dialogs } from './dialogs';

const RETRY = 'Não deu certo, tente novamente';
const GONE = { error: 'RECORD_GONE: Record not found' };

const failure = vi.fn();
const alert = vi.fn();

beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(console, 'log').mockReturnValue();
  TestBed.configureTestingModule({ providers: [{ provide: Dialogs, useValue: { failure, alert } }] });
});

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
