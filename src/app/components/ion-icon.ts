import { ChangeDetectionStrategy, Component, effect, ElementRef, HostAttributeToken, inject, input } from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-icon.js';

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
    effect(() => Object.assign(element, { name: this.name(), color: this.color(), size: this.size() }));
  }
}
