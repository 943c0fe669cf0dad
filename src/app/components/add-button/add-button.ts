import { afterNextRender, Component, DestroyRef, ElementRef, inject, input, output, signal } from '@angular/core';
import type { ScrollCustomEvent } from '@ionic/angular';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@app/components/ion-icon';

/** The round button inside `ion-content` that adds to a list. It hides on the way down the page, and comes back on the way up. */
@Component({
  selector: 'app-add-button',
  host: { slot: 'fixed' },
  imports: [IonFabButton, IonIcon],
  template: `
    <ion-fab-button [attr.aria-label]="label()" [class.away]="!isShown()" (click)="add.emit()"
      ><ion-icon name="add" aria-hidden="true"
    /></ion-fab-button>
  `,
  styles: `
    :host {
      position: absolute;
      z-index: 999;
      right: calc(10px + var(--ion-safe-area-right, 0px));
      bottom: calc(10px + var(--ion-safe-area-bottom, 0px));
    }
    ion-fab-button {
      transition: 0.2s;
    }
    .away {
      width: 0;
      height: 0;
      opacity: 0;
      visibility: hidden;
    }
  `,
})
export class AddButton {
  readonly label = input.required<string>();
  readonly add = output();

  protected readonly isShown = signal(true);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const content = element.closest('ion-content')!;
      content.scrollEvents = true;
      const follow = ({ detail }: ScrollCustomEvent) => this.follow(detail.deltaY);
      content.addEventListener('ionScroll', follow as EventListener);
      destroyRef.onDestroy(() => content.removeEventListener('ionScroll', follow as EventListener));
    });
  }

  /** @param distance how far the page has moved since this scroll began */
  private follow(distance: number): void {
    if (distance < -10) {
      this.isShown.set(true);
    } else if (distance > 30) {
      this.isShown.set(false);
    }
  }
}
