/*
 * Checks that the `online` event makes `TimelineFrame` resume its failed timeline by itself
 * instead of calling `refresh`. A real `Timeline` runs over a mocked request, which throws on the
 * first load.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { Timeline } from '@app/core/timeline';
import { TimelineFrame } from './timeline-frame';

it('goes on with a search that has failed once the line is back, and begins anew only by a tap', async () => {
  const request = vi.fn().mockReturnValue(throwError(() => new Error('No line')));
  const timeline = new Timeline(request);
  const refresh = vi.fn();
  const fixture = TestBed.createComponent(TimelineFrame);
  for (const text of ['loadingText', 'errorText', 'emptyText']) fixture.componentRef.setInput(text, text);
  fixture.componentRef.setInput('timeline', timeline);
  fixture.componentRef.setInput('refresh', refresh);
  await timeline.load();
  await fixture.whenStable();

  // Clearing the calls leaves out the failed first load, so the 1 below counts only what the event
  // set off.
  request.mockClear().mockReturnValue(of({ items: [], count: '0' }));
  dispatchEvent(new Event('online'));
  expect([request.mock.calls.length, refresh.mock.calls.length]).toEqual([1, 0]);
});
