import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  effect,
  ElementRef,
  HostAttributeToken,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-icon.js';

/** How often the phone's line has come back. */
const returns = signal(0);
addEventListener('online', () => returns.update((count) => count + 1));

/** Icons that failed to load while the phone was offline. The framework asks once for each address, so they need another one. */
const missed = new Set<string>();
const newAddress = (name?: string | null): string | undefined => (name && missed.has(name) ? `svg/${name}.svg?${returns()}` : undefined);

/** The framework's icon as its own package defines it: `@ionic/angular/ion-icon` brings a second copy with a second runtime. */
@Component({
  selector: 'ion-icon',
  // Without a name of its own, what it says stands beside it or is the name of its button.
  host: { '[attr.aria-hidden]': 'label ? null : true' },
  template: '<ng-content />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IonIcon {
  readonly name = input<string>();
  readonly color = input<string>();
  protected readonly label = inject(new HostAttributeToken('aria-label'), { optional: true });

  constructor() {
    defineCustomElement();
    const element = inject<ElementRef<HTMLIonIconElement & { svgContent?: string }>>(ElementRef).nativeElement;
    const noteMissing = () => {
      if (element.name && element.svgContent === '') {
        missed.add(element.name);
      }
    };
    // A name in the template is looked up before the effect runs.
    element.src = untracked(() => newAddress(element.getAttribute('name')));
    effect(() => {
      if (returns()) {
        noteMissing();
      }
      Object.assign(element, { name: this.name(), color: this.color(), src: newAddress(this.name()) });
    });
    inject(DestroyRef).onDestroy(noteMissing);
  }
}
