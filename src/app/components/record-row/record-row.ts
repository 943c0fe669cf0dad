import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { EMPTY_PICTURE, FaceDirective } from '@app/directives/face.directive';
import { File } from '@app/models/file';
import { RowIcon } from './row-icon';

/**
 * A record in a list: its picture or an icon, then what is said about it, the heading in a `strong`. A tap on the
 * picture enlarges it, a tap anywhere else opens the record where that leads on. Another picture is marked with
 * `start`, buttons of the row with `end`, what stands to the right of the texts, such as an amount, with `aside`.
 */
@Component({
  selector: 'record-row',
  imports: [FaceDirective, NgTemplateOutlet, RowIcon],
  template: `
    <ng-content select="[start]" />
    @if (picture() !== undefined) {
      <button
        type="button"
        class="picture"
        [attr.aria-label]="enlarged() ? 'Ver foto' : 'Abrir'"
        [disabled]="!enlarged() && !canOpen()"
        (click)="tapPicture()"
      >
        <img alt="" width="44" height="44" loading="lazy" [face]="picture()" [emptyPicture]="emptyPicture()" />
      </button>
    }
    @if (download()) {
      <a class="record" download [href]="download()"><ng-container [ngTemplateOutlet]="record" /></a>
    } @else {
      <button type="button" class="record" [disabled]="!canOpen()" (click)="open.emit()">
        <ng-container [ngTemplateOutlet]="record" />
      </button>
    }
    <ng-content select="[end]" />
    <ng-template #record>
      @if (icon()) {
        <span class="badge"><row-icon [name]="icon()" /></span>
      }
      <span class="body">
        <span class="texts"><ng-content /></span>
        <ng-content select="[aside]" />
      </span>
      @if (canOpen() && hasArrow()) {
        <row-icon class="arrow" [name]="arrow()" />
      }
    </ng-template>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--app-space-3);
      padding: 10px var(--app-space-4);
      background: var(--ion-item-background);
      /* Rows off the screen aren't drawn: a list of thousands scrolls like a short one. */
      content-visibility: auto;
      contain-intrinsic-size: auto 88px;
    }
    :host:has(.record:enabled:active) {
      background: var(--ion-color-light);
    }
    button {
      padding: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
    }
    .picture {
      flex: none;
      height: 44px;
    }
    .record {
      display: flex;
      flex: 1 1 120px;
      align-items: center;
      gap: var(--app-space-3);
      min-width: 0;
      min-height: var(--app-target);
    }
    a {
      color: inherit;
      text-decoration: none;
    }
    .badge {
      display: grid;
      flex: none;
      place-items: center;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      background: var(--ion-color-light);
      color: var(--ion-color-primary);
      font-size: 1.375rem;
    }
    /* Where the texts would be squeezed, what stands beside them goes below. */
    .body {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--app-space-3);
      min-width: 0;
    }
    .texts {
      display: flex;
      flex: 1 1 7.5rem;
      flex-direction: column;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    /* What stands below a heading. */
    .texts ::ng-deep > strong ~ :is(span, small) {
      color: var(--app-muted);
      font-size: var(--app-text-small);
      line-height: 1.5;
    }
    .texts ::ng-deep > strong ~ * row-icon {
      vertical-align: -2px;
    }
    .texts ::ng-deep > strong {
      font-weight: 600;
      line-height: 1.4;
    }
    .arrow {
      flex: none;
      color: var(--app-muted);
    }
  `,
})
export class RecordRow {
  /** Null where the record could have a picture and has none. */
  readonly picture = input<File | null>();
  readonly emptyPicture = input(EMPTY_PICTURE);
  /** Without it, a tap on the picture opens the record too. */
  readonly enlarges = input(true);
  /** What stands there without a picture is enlarged too. */
  readonly enlargesEmpty = input(false);
  readonly icon = input('');
  readonly canOpen = input(false);
  /** The address of the file that a tap saves: the row is a plain link then. */
  readonly download = input<string>();
  readonly hasArrow = input(true);
  /** Down where a tap offers what can be done. */
  readonly arrow = input<'chevron-forward' | 'chevron-down'>('chevron-forward');
  readonly open = output();

  private readonly photos = inject(PhotoViewer);
  protected readonly enlarged = computed(
    () => (this.enlarges() && this.picture()?.url) || (this.enlargesEmpty() ? this.emptyPicture() : ''),
  );

  protected tapPicture(): void {
    if (this.enlarged()) {
      void this.photos.show(this.enlarged());
    } else {
      this.open.emit();
    }
  }
}
