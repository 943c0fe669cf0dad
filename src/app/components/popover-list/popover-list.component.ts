/*
 * Shows the items of a popover as buttons and, on a tap, closes the popover before running the
 * item's action.
 */
import { Component, input } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { injectPage } from '@app/core/navigation';

/**
 * An item with shouldShow false is left out of the list; one without a callback merely closes the
 * popover.
 */
export class PopoverItem {
  constructor(
    readonly text: string,
    readonly callback?: () => void,
    readonly shouldShow = true,
    /** Red: it destroys something. */
    readonly isDestructive = false,
  ) {}
}

/** A short list of actions beside what was tapped. */
@Component({
  selector: 'popover-list',
  imports: [IonItem, IonList],
  template: `
    <ion-list lines="none">
      @for (item of popoverItems(); track item) {
        @if (item.shouldShow) {
          <ion-item button [detail]="false" [class.destructive]="item.isDestructive" (click)="dismiss(item.callback)">{{
            item.text
          }}</ion-item>
        }
      }
    </ion-list>
  `,
  styles: `
    ion-item {
      --min-height: var(--app-target);
    }
    .destructive {
      --color: var(--ion-color-danger);
    }
  `,
})
export class PopoverListComponent {
  readonly popoverItems = input<PopoverItem[]>([]);

  readonly page = injectPage();

  async dismiss(callback?: () => void): Promise<void> {
    // Awaited so that the callback starts only after closing has finished; if closing rejects, the
    // callback doesn't run.
    await this.page.close();
    callback?.();
  }
}
