/*
 * Plays presses on a real button and checks whether the hold callback or the click handler was
 * heard. Event time stamps and fake timers are set apart, so a finger's time can differ from what
 * the timer noticed.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LongPressDirective } from './long-press.directive';

@Component({
  imports: [LongPressDirective],
  template: `<button longPress [maySlip]="maySlip" [pressCallback]="press" [pressObjPressed]="'ana'" (click)="heard.push('tap')">
    Ana
  </button>`,
})
class Host {
  maySlip = false;
  heard: string[] = [];
  press = (name: string) => void this.heard.push(name);
}

describe('LongPressDirective', () => {
  // Columns: time stamp of the lift, time given to the timers, pixels moved down, what is heard,
  // `maySlip`.
  it.each([
    ['a hold, with no tap after it', 600, 600, 0, ['ana']],
    ['a hold on a phone too busy for its timers', 600, 0, 0, ['ana']],
    ['a short tap', 100, 100, 0, ['tap']],
    ['a scroll', 600, 600, 40, ['tap']],
    ['a thumb that slips on a big button', 600, 600, 40, ['ana'], true],
    ['a thumb that slips off it', 600, 600, 60, ['tap'], true],
  ])('takes %s', async (_, held, noticed, moved, heard, maySlip = false) => {
    const fixture = TestBed.createComponent(Host);
    fixture.componentInstance.maySlip = maySlip;
    await fixture.whenStable();
    const button: HTMLElement = fixture.nativeElement.querySelector('button');
    // With this box a move to 40 stays on the button and one to 60 leaves it.
    button.getBoundingClientRect = () => new DOMRect(0, 0, 50, 50);
    vi.useFakeTimers();
    const send = (type: string, timeStamp: number, clientY = 0) =>
      button.dispatchEvent(Object.defineProperty(new MouseEvent(type, { clientY }), 'timeStamp', { value: timeStamp }));
    send('pointerdown', 0);
    send('pointermove', 0, moved);
    // With 0 the timer never fires, so the hold must come from the time stamps: 600 - 0 >= 500.
    vi.advanceTimersByTime(noticed);
    send('pointerup', held);
    button.click();
    vi.useRealTimers();
    expect(fixture.componentInstance.heard).toEqual(heard);
  });
});
