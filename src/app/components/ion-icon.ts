import {
  ChangeDetectionStrategy,
  Component,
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

/** The framework asks once for each address: what didn't come while the line was down needs another one. */
const newAddress = (name?: string | null): string | undefined => (returns() && name ? `svg/${name}.svg?${returns()}` : undefined);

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
  readonly size = input<string>();
  protected readonly label = inject(new HostAttributeToken('aria-label'), { optional: true });

  constructor() {
    defineCustomElement();
    const element = inject<ElementRef<HTMLIonIconElement>>(ElementRef).nativeElement;
    // A name in the template is looked up before the effect runs.
    element.src = untracked(() => newAddress(element.getAttribute('name')));
    effect(() => {
      const [name, address] = [this.name(), newAddress(this.name())];
      const isMissing = element.src || !element.shadowRoot?.querySelector('svg');
      Object.assign(element, { name, color: this.color(), size: this.size(), src: isMissing ? address : undefined });
    });
  }
}
