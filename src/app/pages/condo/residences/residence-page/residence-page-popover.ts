/*
 * Shows a menu whose entries are functions handed in by whoever opens it. An entry other than the
 * one for adding appears only if its function is given, so the opener decides what a person may do
 * by leaving inputs undefined. Each tap goes through `dismissAndCall`, which closes the menu
 * before it runs the action.
 */
import { Component, input } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { Json } from '@app/models/entity';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';

/** The menu of the page of one's own units. It offers the actions that it is given. */
@Component({
  selector: 'residence-page-popover',
  imports: [IonItem, IonLabel, IonList],
  template: `
    <ion-list lines="none">
      <ion-item button [detail]="false" (click)="dismissAndCall(addResidence())">Adicionar {{ customLabel }}</ion-item>
      @if (showAccessHistoryModal(); as action) {
        <ion-item button [detail]="false" (click)="dismissAndCall(action)">Acessos de visitantes</ion-item>
      }
      @if (showHardwareEventsHistoryModal(); as action) {
        <ion-item button [detail]="false" (click)="dismissAndCall(action)">Acessos de moradores</ion-item>
      }
      @if (updatePanicEvent(); as action) {
        <ion-item button [detail]="false" (click)="dismissAndCall(action)">
          <ion-label>
            {{ panicEventValue() ? 'Desativar' : 'Ativar' }} eventos de pânico
            @if (lastPanicEventUpdatedBy(); as person) {
              <p>Ultima alteração por: {{ person['firstName'] }} {{ person['lastName'] }}</p>
            }
          </ion-label>
        </ion-item>
      }
    </ion-list>
  `,
  styles: `
    ion-label:is(.ios, .md) {
      white-space: normal;
    }
  `,
})
export class ResidencePagePopover {
  readonly panicEventValue = input(false);
  /**
   * Null leaves out the line about the last change. The record is plain JSON, which is why the
   * template reads the names by key.
   */
  readonly lastPanicEventUpdatedBy = input<Json | null>(null);
  /**
   * The input holds the function itself: reading the signal in the template yields the action
   * without running it.
   */
  readonly updatePanicEvent = input<() => void>();
  readonly addResidence = input<() => void>();
  readonly showAccessHistoryModal = input<() => void>();
  readonly showHardwareEventsHistoryModal = input<() => void>();

  readonly page = injectPage();
  protected readonly customLabel = injectCondo().words.residence.singular;

  /**
   * Waits for the closing, so that a page or question opened by the action does not meet the menu
   * still on its way out. If closing fails, the action does not run; without an action the menu
   * just closes.
   */
  protected async dismissAndCall(action?: () => void): Promise<void> {
    await this.page.close();
    action?.();
  }
}
