/*
 * Checks the pipes through their transform methods. Those that inject something are built inside
 * an injection context of TestBed, the others with a plain new.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { SessionService } from '@app/core/session.service';
import { CurrencyPipe } from './currency.pipe';
import { CustomLabelsPipe } from './custom-labels.pipe';
import { PhonePipe } from './phone.pipe';
import { SanitizePipe } from './sanitize.pipe';
import { TimeAgoPipe } from './time-ago.pipe';

describe('pipes', () => {
  const log = vi.fn();
  // Silences the messages that the pipes log on bad input and collects them in log for the last
  // check of the labels.
  beforeEach(() => vi.spyOn(console, 'log').mockImplementation(log));
  afterEach(() => vi.restoreAllMocks());

  // The rows cover grouping, a negative amount, text with a numeric start, no decimals, and the
  // three inputs that end as zero.
  it.each([
    [[1234.5], 'R$ 1.234,50'],
    [[1234567.891], 'R$ 1.234.567,89'],
    [[-1234.5], 'R$ -1.234,50'],
    [['1234.5abc'], 'R$ 1.234,50'],
    [[1234567, 'R$ ', 0], 'R$ 1.234.567'],
    [[undefined], 'R$ 0,00'],
    [[null], 'R$ 0,00'],
    [['abc'], 'R$ 0,00'],
  ] as [Parameters<CurrencyPipe['transform']>, string][])('shows the amount %j', (amount, shown) => {
    expect(new CurrencyPipe().transform(...amount)).toBe(shown);
  });

  it('shows phone numbers', () => {
    expect([1132654321, undefined].map((phone) => new PhonePipe().transform(phone))).toEqual(['(11) 3265-4321', '']);
  });

  it('lets the distance to a moment grow while the page stands open', () => {
    // The clock is faked before the moment is taken, so both stand on the same time.
    vi.useFakeTimers();
    const pipe = TestBed.runInInjectionContext(() => new TimeAgoPipe());
    const moment = new Date().toISOString();
    expect(pipe.transform(moment)).toMatch(/ - há poucos segundos$/);
    // 3 * 3,600,000 milliseconds are three hours; the same pipe instance must then give a new text
    // for the same moment.
    vi.advanceTimersByTime(3 * 3_600_000);
    expect(pipe.transform(moment)).toMatch(/ - há 3 horas$/);
    vi.useRealTimers();
  });

  it("speaks the condo's own words", () => {
    // The condo entry is empty and resident is left out, to tell the fallback to a default from
    // the failure that gives ''.
    const customLabels = { residence: { singular: 'bloco', plural: 'blocos' }, condo: { singular: '', plural: '' } };
    TestBed.configureTestingModule({
      providers: [{ provide: SessionService, useValue: { user: { defaultCondo: { customLabels } } } }],
    });
    const pipe = TestBed.runInInjectionContext(() => new CustomLabelsPipe());
    expect(pipe.transform('residence', true, true)).toBe('Blocos');
    expect(pipe.transform('condo', true)).toBe('condomínios');
    expect(pipe.transform('resident')).toBe('');
    // The cast gets an unknown kind past the type check, so that the check at run time is reached.
    expect(pipe.transform('residents' as 'resident')).toBe('');
    expect(log).toHaveBeenLastCalledWith('residents is invalid TypeLabel');
  });

  it('lets pictures of the app pass and stops what would run', () => {
    const pipe = TestBed.runInInjectionContext(() => new SanitizePipe());
    expect(pipe.transform('data:image/png;base64,AA==', 'url')).toBe('data:image/png;base64,AA==');
    // Angular's sanitizer keeps such an address but puts unsafe: before it.
    expect(pipe.transform('javascript:alert(1)', 'url')).toMatch(/^unsafe:/);
    expect(pipe.transform('<b onclick="x()">a</b>', 'html')).toBe('<b>a</b>');
    expect(() => pipe.transform('x', 'link' as 'url')).toThrow('Invalid safe type specified: link');
  });
});
