/*
 * Lets a camera fail until the error state shows, then signals that the connection is back and
 * counts the questions.
 */
import { TestBed } from '@angular/core/testing';
import { ViewCameraComponent } from './view-camera.component';

it('watches a camera once, also after the line was gone', async () => {
  const ask = vi.fn(() => ({ status: 500, headers: {}, data: '' }));
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  vi.stubGlobal('Capacitor', { Plugins: { CapacitorHttp: { request: async () => ask() } } });
  const fixture = TestBed.createComponent(ViewCameraComponent);
  fixture.componentRef.setInput('camera', { _id: 'c', name: 'Rua', snapshotUrl: 'http://10.0.0.7/snap', manufacturer: 'INTELBRAS' });
  await vi.advanceTimersByTimeAsync(30_000);
  expect(fixture.nativeElement.querySelector('app-page-state')).not.toBeNull();

  ask.mockClear();
  dispatchEvent(new Event('online'));
  await vi.advanceTimersByTimeAsync(350);
  // The first tick comes at 300 ms and this maker has one slot, so a second call would mean two
  // streams running.
  expect(ask).toHaveBeenCalledTimes(1);
  fixture.destroy();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});
