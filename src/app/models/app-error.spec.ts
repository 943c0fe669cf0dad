/*
 * Checks which kind of error a failure becomes, how the server's text is split at its first colon,
 * and what reaches the console.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AppError, ConnectionError, RequestTimeoutError, ResponseError } from './app-error';

describe('AppError', () => {
  let log: string[];

  beforeEach(() => {
    log = [];
    // Collects the lines for the tests to compare, and keeps them out of the output.
    vi.spyOn(console, 'log').mockImplementation((line) => void log.push(String(line)));
  });
  afterEach(() => vi.restoreAllMocks());

  it('tells a slow, an unreachable and a refusing server apart', () => {
    const answered = new HttpErrorResponse({ status: 500, error: { error: 'x' } });
    // A plain object will do, because the check goes by name and not by class.
    expect(AppError.build({ name: 'TimeoutError' })).toBeInstanceOf(RequestTimeoutError);
    expect(AppError.build(new HttpErrorResponse({ status: 0 }))).toBeInstanceOf(ConnectionError);
    expect(AppError.build(answered)).toBeInstanceOf(ResponseError);
    expect(AppError.build(undefined)).toBeInstanceOf(ResponseError);
  });

  // A code counts only in its exact case, with a colon behind it, and as the table's own key:
  // `toString` is merely inherited. An error that isn't text still gives the unknown type, while a
  // body without an `error` member leaves the type empty.
  it.each([
    [{ error: 'INVALID_CREDENTIALS: no' }, 'INVALID_CREDENTIALS', 'Email e/ou senha inválidos', 'INVALID_CREDENTIALS: no'],
    [
      { error: 'E11000 duplicate key error collection: a index: b' },
      'E11000 duplicate key error collection',
      'Registro já existente',
      'E11000 duplicate key error collection: a index: b',
    ],
    [{ error: 'invalid_credentials: no' }, 'UNKNOW_ERROR', '', 'invalid_credentials: no'],
    [{ error: 'INVALID_CREDENTIALS' }, 'UNKNOW_ERROR', '', 'INVALID_CREDENTIALS'],
    [{ error: 'toString: x' }, 'UNKNOW_ERROR', '', 'toString: x'],
    [{ error: { code: 1 } }, 'UNKNOW_ERROR', '', ''],
    [{ message: 'no error member' }, '', '', ''],
  ])('reads the code before the colon of %j', (error, type, messageTitle, originalErrorMessage) => {
    // The response's `error` is the whole body, whose own `error` member holds the text.
    const built = AppError.build(new HttpErrorResponse({ status: 400, error }));
    expect(built).toMatchObject({ type, messageTitle, originalErrorMessage, originalError: error });
  });

  it('reports a mistake of the app itself as such', () => {
    const report = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const mistake = new TypeError('x is undefined');
    expect(AppError.build(mistake)).toBeInstanceOf(ResponseError);
    // A mistake goes to `console.error` as the object itself and leaves no line in the ordinary
    // log.
    expect([report.mock.calls, log]).toEqual([[[mistake]], []]);
  });

  it('logs neither keys nor addresses of people', () => {
    AppError.build(
      new HttpErrorResponse({
        status: 404,
        url: 'https://x.com/api/v1/users/ana@x.com/reset?activationKey=secret',
        error: { error: 'secret' },
      }),
    );
    // The query is cut off, the path segment with the mail address becomes an ellipsis, and the
    // body isn't printed.
    expect(log).toEqual(['Request failed: 404 https://x.com/api/v1/users/…/reset']);
  });
});
