import { Component, computed, input } from '@angular/core';
import { GateOccurrence } from '@app/models/occurrence';
import { WEEK_DAYS } from '@app/util/calendar-names';

/** On which terms the gate lets the guests of a liberation in. The period, written as the page writes it, stands above them. */
@Component({
  selector: 'app-liberation-terms',
  template: `
    <dl>
      <ng-content />
      <dt>Interfonar:</dt>
      <dd>{{ liberation().shouldCall ? 'Sim' : 'Não' }}</dd>
      @if (days().length) {
        <dt>Dias permitidos:</dt>
        <dd>
          <ul>
            @for (day of days(); track $index) {
              <li>{{ day }}</li>
            }
          </ul>
        </dd>
      }
    </dl>
  `,
  styles: `
    ul {
      clear: left;
      margin: 0;
      padding: 0;
      list-style: none;
    }
  `,
})
export class LiberationTerms {
  readonly liberation = input.required<GateOccurrence>();

  protected readonly days = computed(() =>
    this.liberation().daysAllowed.map(
      ({ day, startTime, endTime }) => `${WEEK_DAYS[day as keyof typeof WEEK_DAYS]} - ${startTime} - ${endTime}`,
    ),
  );
}
