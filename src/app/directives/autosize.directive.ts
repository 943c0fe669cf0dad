import { afterNextRender, DestroyRef, Directive, effect, ElementRef, inject, input } from '@angular/core';

/** Lets a text box grow with its text up to a height, and scroll beyond it. */
@Directive({
  selector: 'ion-textarea[autosize]',
  host: { '(ionInput)': 'adjust()' },
})
export class AutosizeDirective {
  /** The text, where code may set it too: that raises no event. */
  readonly autosize = input<string>();
  readonly autosizeMaxHeight = input('100vh');

  private readonly host = inject<ElementRef<HTMLIonTextareaElement>>(ElementRef).nativeElement;

  constructor() {
    // A page that is still coming has no size to go by, and a turned phone breaks the lines anew.
    let width = 0;
    const sizes = new ResizeObserver(([{ contentRect }]) => {
      if (contentRect.width !== width) {
        width = contentRect.width;
        requestAnimationFrame(() => this.adjust());
      }
    });
    // The text area inside comes a little after its frame.
    afterNextRender(() => void this.host.getInputElement?.().then((area) => sizes.observe(area)));
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
    effect(() => {
      this.autosize();
      requestAnimationFrame(() => this.adjust());
    });
  }

  adjust(): void {
    const area = this.host.querySelector('textarea');
    if (area) {
      area.style.overflowY = 'auto';
      area.style.height = 'auto';
      area.style.maxHeight = this.autosizeMaxHeight() || 'none';
      area.style.height = `${area.scrollHeight}px`;
    }
  }
}
