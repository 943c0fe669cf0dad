import { Component, computed, DestroyRef, ElementRef, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { IonIcon } from '@app/components/ion-icon';
import { File } from '@app/models/file';
import { PhotoViewer } from './photo-viewer';

/** More don't fit on the picture of a row. */
const MOST_DOTS = 10;

/** Pictures beside each other, one in sight. A swipe past the last one leads to the first. */
@Component({
  selector: 'app-carousel',
  host: { '[class.small]': 'isSmall()' },
  imports: [IonIcon],
  template: `
    <div #strip class="strip" [class.empty]="!pictures().length" tabindex="0" role="group" aria-label="Fotos" (scroll)="follow()">
      @for (url of slides(); track $index) {
        @if (canOpen() && (pictures().length || canOpenEmpty())) {
          <button type="button" aria-label="Ampliar foto" (click)="photos.show(url)"><img alt="" loading="lazy" [src]="url" /></button>
        } @else {
          <img alt="" loading="lazy" [src]="url" />
        }
      }
    </div>
    @if (urls().length > 1) {
      @if (!isSmall()) {
        <button type="button" class="step" aria-label="Foto anterior" (click)="step($event, -1)"><ion-icon name="chevron-back" /></button>
        <button type="button" class="step next" aria-label="Próxima foto" (click)="step($event, 1)">
          <ion-icon name="chevron-forward" />
        </button>
      }
      <div class="dots" aria-hidden="true">
        @if (urls().length > mostDots) {
          {{ current() + 1 }}/{{ urls().length }}
        } @else {
          @for (url of urls(); track $index) {
            <span [class.current]="$index === current()"></span>
          }
        }
      </div>
    }
  `,
  styleUrl: './carousel.scss',
})
export class Carousel implements OnInit {
  readonly pictures = input.required<readonly File[]>();
  /** A tap shows the picture on the whole screen. */
  readonly canOpen = input(false);
  /** Whether a tap also opens what stands there without pictures. */
  readonly canOpenEmpty = input(false);
  /** Square, as the picture of a row: thumbnails do, and there is no place for buttons. */
  readonly isSmall = input(false);

  protected readonly mostDots = MOST_DOTS;
  protected readonly photos = inject(PhotoViewer);
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private readonly destroyRef = inject(DestroyRef);

  protected readonly current = signal(0);
  protected readonly urls = computed(() =>
    this.pictures().length ? this.pictures().map(({ url, thumbnail }) => (this.isSmall() ? thumbnail : url)) : [File.NO_IMAGE],
  );
  /** Before the first one stands a copy of the last one, and the other way round. */
  protected readonly slides = computed(() => {
    const urls = this.urls();
    return urls.length > 1 ? [urls.at(-1)!, ...urls, urls[0]] : urls;
  });

  ngOnInit(): void {
    const size = new ResizeObserver(() => this.settle());
    size.observe(this.strip().nativeElement);
    this.destroyRef.onDestroy(() => size.disconnect());
  }

  protected follow(): void {
    const { scrollLeft, clientWidth } = this.strip().nativeElement;
    const count = this.urls().length;
    const place = scrollLeft / clientWidth;
    this.current.set((Math.round(place) - 1 + count) % count);
    // A copy that has arrived gives its place to the picture itself.
    if (place < 0.01 || place > count + 0.99) {
      this.settle();
    }
  }

  /** For those who have no finger to swipe with. */
  protected step(event: Event, by: number): void {
    event.stopPropagation();
    const strip = this.strip().nativeElement;
    strip.scrollBy({ left: by * strip.clientWidth, behavior: 'smooth' });
  }

  private settle(): void {
    const strip = this.strip().nativeElement;
    strip.scrollLeft = this.urls().length > 1 ? (this.current() + 1) * strip.clientWidth : 0;
  }
}
