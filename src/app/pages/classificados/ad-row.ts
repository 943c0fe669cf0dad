/*
 * Draws one ad as a row with a small carousel beside title, price, city and category. Tapping the
 * pictures or the text emits the same event, and what follows is left to the parent. The height is
 * held by fixed numbers: the carousel has 100px and the padding adds 5px above and below, which
 * gives the 110px that is also reserved while the row is off the screen. The title is cut after
 * two lines for the same reason, and the price and the last line don't wrap.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Carousel } from '@app/components/media/carousel';
import { RowIcon } from '@app/components/record-row/row-icon';
import { Advertise, CATEGORIES_ICON, CATEGORIES_LABEL } from '@app/models/advertise';
import { CurrencyPipe } from '@app/pipes/currency.pipe';

/** An ad in the list, always as high: pictures that arrive late move nothing. */
@Component({
  selector: 'ad-row',
  imports: [Carousel, CurrencyPipe, RowIcon],
  template: `
    @let one = ad();
    <app-carousel [isSmall]="true" [pictures]="one.pictures" (click)="open.emit()" />
    <button type="button" (click)="open.emit()">
      <strong>{{ one.title }}</strong>
      @if (one.price) {
        <span class="price">{{ one.price | currencyPipe }}</span>
      }
      <small>
        @if (one.city) {
          <row-icon name="location-outline" /> {{ one.city }} ∙
        }
        <row-icon [name]="icons[one.category]" /> {{ labels[one.category] }}
      </small>
    </button>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--app-space-3);
      min-height: 110px;
      padding: 5px;
      /* Off the screen it stays undrawn. */
      content-visibility: auto;
      contain-intrinsic-size: auto 110px;
    }
    app-carousel {
      flex: none;
      width: 100px;
      height: 100px;
      overflow: hidden;
      border-radius: var(--app-radius-small);
    }
    button {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-width: 0;
      padding: var(--app-space-1) var(--app-space-2) var(--app-space-1) 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
    }
    strong {
      display: -webkit-box;
      overflow: hidden;
      margin-bottom: auto;
      font-weight: 600;
      line-height: 1.3;
      overflow-wrap: anywhere;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
    }
    .price,
    small {
      flex: none;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    .price {
      color: var(--ion-color-primary);
      font-weight: 700;
    }
    small {
      color: var(--app-muted);
      font-size: var(--app-text-small);
    }
    row-icon {
      vertical-align: -2px;
    }
  `,
  // Each page that comes would go over all rows before it.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdRow {
  /**
   * With OnPush the row is drawn again when it gets another object; changing a field of the same
   * ad in place would not show. An ad without a price, or with a price of zero, has no price line.
   */
  readonly ad = input.required<Advertise>();
  /**
   * Carries no value, so the parent has to know which ad the row stands for.
   */
  readonly open = output();

  /**
   * Looked up by the category of the ad. Held as fields since a template reaches the members of
   * its class, not the imports.
   */
  protected readonly icons = CATEGORIES_ICON;
  protected readonly labels = CATEGORIES_LABEL;
}
