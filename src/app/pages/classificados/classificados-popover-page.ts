/*
 * Offers one entry that switches the list between one's own ads and the public ones, depending on
 * which are shown. The page that opens it passes both actions in, and a tap closes the popover
 * before running the chosen one.
 */
import { Component, input } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { injectPage } from '@app/core/navigation';

/** Leads from the list of ads to one's own, and from there to the public ones. */
@Component({
  selector: 'classificados-popover-page',
  imports: [IonItem, IonList],
  template: `
    <ion-list lines="none">
      @if (isFilteringMyAds()) {
        <ion-item button [detail]="false" (click)="dismissAndCall(seeAllAds())">Todos anúncios</ion-item>
      } @else {
        <ion-item button [detail]="false" (click)="dismissAndCall(seeMyAds())">Meus anúncios</ion-item>
      }
    </ion-list>
  `,
})
export class ClassificadosPopoverPage {
  readonly seeMyAds = input<() => void>();
  readonly seeAllAds = input<() => void>();
  readonly isFilteringMyAds = input(false);

  readonly page = injectPage();

  /**
   * Waits for the popover to be gone, so the action starts with the list page in front again. An
   * action that was not passed in is skipped.
   */
  protected async dismissAndCall(action?: () => void): Promise<void> {
    await this.page.close();
    action?.();
  }
}
