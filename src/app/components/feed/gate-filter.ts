/*
 * Edits the filter of a `GateFeed` in place: the checkboxes are bound to the feed's own form
 * controls, and the residence is written to the feed's signal. This component holds no copy of the
 * choices and starts no load.
 */
import { Component, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { PickField } from '@app/components/form/pick-field';
import { Navigation } from '@app/core/navigation';
import { Occurrence } from '@app/models/occurrence';
import { GateFeed } from '@app/services/gate-feed';

/** The filter card of a `GateFeed`. What is chosen counts from the next load on. */
@Component({
  selector: 'app-gate-filter',
  imports: [IonCheckbox, PickField, ReactiveFormsModule],
  template: `
    @if (heading()) {
      <h2>{{ heading() }}</h2>
    }
    <div class="statuses">
      <ion-checkbox labelPlacement="end" class="OPENED" [formControl]="feed().filterOpened">{{ labels.OPENED }}</ion-checkbox>
      <ion-checkbox labelPlacement="end" class="CLOSED" [formControl]="feed().filterClosed">{{ labels.CLOSED }}</ion-checkbox>
    </div>
    @if (hasUnits()) {
      <app-pick-field
        label="Residência: "
        [text]="feed().residenceToFilterBy()?.identification ?? 'Todas'"
        (pick)="selectResidenceToFilter()"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-3);
    }
    h2 {
      margin: var(--app-space-1) 0 0;
      color: var(--ion-text-color);
      font-size: var(--app-text-heading);
      font-weight: 700;
    }
    .statuses {
      display: flex;
      margin-bottom: var(--app-space-2);
    }
    ion-checkbox {
      flex: 1;
      padding: 13px 0;
      color: var(--ion-text-color);
      /* Dark enough for the white tick. */
      --border-color-checked: color-mix(in srgb, var(--status) 65%, black);
      --checkbox-background-checked: var(--border-color-checked);
    }
  `,
})
export class GateFilter {
  readonly feed = input.required<GateFeed>();
  readonly heading = input('');
  /**
   * False only leaves the residence field out; a residence already set on the feed stays set.
   */
  readonly hasUnits = input(true);

  private readonly navigation = inject(Navigation);
  protected readonly labels = Occurrence.STATUS_lABEL;

  protected async selectResidenceToFilter(): Promise<void> {
    // The answer is a list of which the first entry counts. When there is no answer, `?? []` gives
    // the destructuring an empty list, so `picked` is undefined and the line doesn't throw.
    const [picked] = (await this.navigation.ask('ResidencePickerModal')) ?? [];
    // Without a pick the residence chosen before is kept; it doesn't fall back to 'Todas'.
    if (picked) {
      // The feed is read after the wait, so the residence goes to the one bound by then.
      this.feed().residenceToFilterBy.set(picked);
    }
  }
}
