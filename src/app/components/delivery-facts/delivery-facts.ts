/*
 * Shows the facts of one parcel as two definition lists, with the host's own content projected
 * between them. It keeps no state: everything drawn comes from the inputs. Codes and tags are
 * tracked by position, so the same text may occur twice, and an empty list gets a muted sentence
 * instead of a blank.
 */
import { Component, input } from '@angular/core';
import { GateOccurrence } from '@app/models/occurrence';

/** For whom a parcel is, and by what it can be told from the others. What is given as content stands between the two. */
@Component({
  selector: 'app-delivery-facts',
  template: `
    @let one = delivery();
    <dl>
      <dt class="units">{{ heading() }}</dt>
      <dd class="units">{{ one.unitNames }}</dd>
    </dl>
    <ng-content />
    <dl>
      <dt>Código(s) de rastreio:</dt>
      @for (code of one.trackingNumbers; track $index) {
        <dd>- {{ code }}</dd>
      } @empty {
        <dd class="muted">Nenhum código de rastreio adicionado.</dd>
      }
      @if (showsTags()) {
        <dt>Palavras-chave:</dt>
        @for (tag of one.tags; track $index) {
          <dd class="tag">{{ tag }}</dd>
        } @empty {
          <dd class="muted">Nenhuma palavra-chave adicionada.</dd>
        }
      }
    </dl>
  `,
  styles: `
    dl {
      margin: var(--app-space-3) 0 0;
      font-size: var(--app-text-small);
      line-height: 1.5;
    }
    dl + dl {
      margin-top: 0;
    }
    dt {
      float: none;
      margin: 0 0.35em 0 0;
      font-weight: 600;
    }
    dd {
      margin: 0 0 var(--app-space-1);
      overflow-wrap: anywhere;
    }
    /* What the gate looks for with somebody at the counter. */
    .units {
      font-size: var(--app-text);
      font-weight: 700;
    }
    dt.units {
      float: left;
      font-weight: 400;
    }
    .tag {
      display: inline-block;
      margin-right: var(--app-space-1);
      padding: 2px 10px;
      border-radius: 99px;
      background: var(--ion-color-light);
    }
  `,
})
export class DeliveryFacts {
  /**
   * Required, because the template reads its units and codes at once and has no fallback for a
   * missing parcel.
   */
  readonly delivery = input.required<GateOccurrence>();
  /** What stands before the units. */
  readonly heading = input.required<string>();
  /**
   * While false, the heading of the tags and the sentence for an empty list are left out too.
   * There is no attribute transform, so hosts must bind a real boolean.
   */
  readonly showsTags = input(false);
}
