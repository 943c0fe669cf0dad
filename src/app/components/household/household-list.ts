/*
 * Puts a heading, an add button for those who may write and an empty-list sentence around rows
 * that the caller projects into it. It holds no entries and decides nothing about access: the
 * inputs say both.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { Group } from '@app/components/group/group';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';

/** Frames the rows of one list of a residence. */
@Component({
  selector: 'household-list',
  imports: [CustomLabelsPipe, Group, IonButton, IonIcon],
  template: `
    <app-group [heading]="heading() + ':'">
      @if (canWrite()) {
        <ion-button action fill="clear" (click)="add.emit()">
          <ion-icon slot="start" name="add" aria-hidden="true" />
          Adicionar
        </ion-button>
      }
      @if (isEmpty()) {
        <p>Esta(e) {{ 'residence' | customLabelsPipe }} não possui {{ things() }}</p>
      }
      <ng-content />
    </app-group>
  `,
})
export class HouseholdList {
  readonly heading = input.required<string>();
  /** What the list holds, as its empty row says it. */
  readonly things = input.required<string>();
  /**
   * The caller must keep this in step with the rows it projects, for both are drawn independently
   * of each other.
   */
  readonly isEmpty = input.required<boolean>();
  readonly canWrite = input.required<boolean>();
  readonly add = output();
}
