/*
 * Watches its host element with an IntersectionObserver from construction on, and hands one view
 * record to the service when an entry passes the sight test.
 */
import { DestroyRef, Directive, ElementRef, inject, input } from '@angular/core';
import { Condo } from '@app/models/condo';
import { LogViewedDataService } from '@app/services/log-viewed-data.service';

/** Reports once that the person has seen a record: when its element stands in sight as a whole, or fills half the screen. */
@Directive({ selector: '[logViewedData]' })
export class LogViewedDataDirective {
  readonly documentId = input.required<string>();
  readonly condo = input.required<Condo>();
  readonly model = input.required<string>();

  private readonly log = inject(LogViewedDataService);

  constructor() {
    const observer = new IntersectionObserver(
      (changes) => {
        // An element 2000 high on a screen of 800 never gets past ratio 0.4. It counts by the 0.3
        // threshold at the latest, where 600 shows: more than 400.
        const isSeen = changes.some(
          ({ isIntersecting, intersectionRatio, intersectionRect }) =>
            isIntersecting && (intersectionRatio > 0.99 || intersectionRect.height > innerHeight / 2),
        );
        if (isSeen) {
          // Disconnecting before the request keeps further scrolling from sending a second one,
          // even when the first fails.
          observer.disconnect();
          // The required inputs are read here because they have no value yet in the constructor.
          this.log.create(this.condo()._id, this.model(), this.documentId()).subscribe({ error: () => undefined });
        }
      },
      { threshold: [0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1] },
    );
    observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}
