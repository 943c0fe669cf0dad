import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LongPressDirective } from './long-press.directive';

@Component({
  imports: [LongPressDirective],
  template: `<button longPress [pressCallback]="press" [pressObjPressed]="'ana'" (click)="heard.push('tap')">Ana</button>`,
})
class Host {
  heard: string[] = [];
  press = (name: string) => void this.heard.push(name);
}

describe('LongPressDirective', () => {
  it.each([
    ['a hold, with no tap after it', 600, 0, ['ana']],
    ['a short tap', 100, 0, ['tap']],
    ['a scroll', 600, 40, ['tap']],
  ])('takes %s', async (_, held, moved, heard) => {
    const fixture = TestBed.createComponent(Host);
    await fixture.whenStable();
    const button: HTMLElement = fixture.nativeElement.querySelector('button');
    vi.useFakeTimers();
    button.dispatchEvent(new MouseEvent('pointerdown', { clientY: 0 }));
    button.dispatchEvent(new MouseEvent('pointermove', { clientY: moved }));
    vi.advanceTimersByTime(held);
    button.dispatchEvent(new MouseEvent('pointerup'));
    button.click();
    vi.useRealTimers();
    expect(fixture.componentInstance.heard).toEqual(heard);
  });
});
