/*
 * Exercises `Register` with sixty cars in place of a server and a faked clock. `open` builds a
 * loaded register inside an injection context, with defaults that a test can override; `find`
 * types a text, lets the pause pass and counts the rows shown. The cases cover searching, growing,
 * adding and a failing load.
 */
import { TestBed } from '@angular/core/testing';
import { Observable, of, throwError } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { SessionService } from '@app/core/session.service';
import { Register, RegisterOptions } from './register';

interface Car {
  _id: string;
  plate: string;
}

/**
 * The plates run from ABC 100 to ABC 159, which the expected counts below rely on.
 */
const cars = Array.from({ length: 60 }, (_, index): Car => ({ _id: `${index}`, plate: `ABC ${100 + index}` }));

describe('a register of the whole condo', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    // An empty session is enough for `canWrite`, which is computed lazily and not read in these
    // tests.
    TestBed.configureTestingModule({ providers: [{ provide: SessionService, useValue: {} }] });
  });
  afterEach(() => vi.useRealTimers());

  async function open(options: Partial<RegisterOptions<Car>> = {}): Promise<Register<Car>> {
    const register = TestBed.runInInjectionContext(
      () =>
        new Register<Car>({
          thing: 'carro',
          load: () => of(cars),
          change: 'VEHICLES-CHANGED',
          timeout: 1000,
          pause: 600,
          // The `undefined` stands for a record that lacks one of its texts; the search has to
          // cope with it.
          textsOf: ({ plate }) => [plate, undefined],
          openForm: async (car) => (car ? { ...car, plate: 'NOVA' } : { _id: 'new', plate: 'XYZ' }),
          removal: () => of(undefined),
          ...options,
        }),
    );
    await register.load();
    return register;
  }
  function find(register: Register<Car>, text: string): number {
    register.filter.control.setValue(text);
    // Matches the `pause` given in `open`; with less, the typed text wouldn't have been taken over
    // yet.
    vi.advanceTimersByTime(600);
    return register.rows.shown().length;
  }

  it.each([
    [true, '', 30],
    [true, '  ', 30],
    [true, 'abc 10', 10],
    [true, 'ab-c 10 ', 10],
    [true, ' 10', 10],
    [true, ' abc', 0],
    [true, '1*', 60],
    [false, ' ', 60],
    [false, '*', 0],
  ])('with isLarge %s answers "%s" with %i records', async (isLarge, text, count) => {
    const register = await open({ isLarge });
    // Starts from a search without hits, so the expected count can't simply be left over from the
    // first load.
    find(register, 'nothing');
    expect(find(register, text)).toBe(count);
  });

  it('grows while nothing is searched, and starts over with a load', async () => {
    const register = await open({ isLarge: true });
    register.rows.more();
    // One step adds 20 rows to the first 30, and 10 of the 60 cars remain.
    expect([register.rows.shown().length, register.rows.hasMore()]).toEqual([50, true]);
    find(register, '10');
    expect(register.rows.hasMore()).toBe(false);
    await register.load();
    expect([register.rows.shown().length, register.filter.control.value]).toEqual([30, '']);
    // Eleven, not ten: besides ABC 100 to ABC 109, ABC 110 contains "10" as well.
    expect(find(register, '10')).toBe(11);
  });

  it('shows a new record first, also while a search hides others, and keeps what it has when a load fails', async () => {
    const load = vi.fn((): Observable<Car[]> => of(cars));
    const register = await open({ load });
    find(register, '101');
    await register.add();
    // XYZ doesn't match "101" and is shown nevertheless, ahead of the one hit.
    expect(register.rows.shown().map(({ plate }) => plate)).toEqual(['XYZ', 'ABC 101']);
    expect(register.records.items()).toHaveLength(61);
    load.mockReturnValue(throwError(() => new Error()));
    await register.load();
    // This register isn't large, so the load keeps the search, and the same two rows stay beside
    // the error.
    expect([register.records.status.isError(), register.rows.shown().length]).toEqual([true, 2]);
  });
});
