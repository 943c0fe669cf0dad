/*
 * Turns a question's content into view items, each with its own loaded mark and, for a film, an
 * address that Angular accepts as a resource. When the window reports that it's online again,
 * pictures without data are asked for once more.
 */
import { Component, computed, ElementRef, inject, input, signal, viewChildren } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Header } from '@app/components/header/header';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { FaqQuestion } from '@app/models/faq';
import { QuestionAudience } from './question-audience';

/** A question of the manual with its answer. */
@Component({
  selector: 'faq-details-page',
  host: { '(window:online)': 'loadMissing()' },
  imports: [Header, IonContent, IonSpinner, QuestionAudience],
  templateUrl: './faq-details-page.html',
  styleUrl: './faq-details-page.scss',
})
export class FaqDetailsPage {
  readonly tutorial = input.required<FaqQuestion>();

  private readonly sanitizer = inject(DomSanitizer);
  protected readonly photos = inject(PhotoViewer);
  private readonly pictures = viewChildren<ElementRef<HTMLImageElement>>('picture');

  /**
   * Runs again for another `tutorial` and then makes new signals, so no item takes over a loaded
   * mark from the question before.
   */
  protected readonly items = computed(() =>
    this.tutorial().content.map((item) => ({
      item,
      isLoaded: signal(false),
      // The manual's own: nobody else writes these addresses.
      film: item.isVideo() ? this.sanitizer.bypassSecurityTrustResourceUrl(item.url ?? '') : undefined,
    })),
  );

  /** The phone has its line back. */
  protected loadMissing(): void {
    for (const { nativeElement: picture } of this.pictures()) {
      // A width of 0 means that the picture failed or is still loading. Setting `src`, even to the
      // same address, starts a new load; pictures already there are skipped.
      if (!picture.naturalWidth) {
        picture.setAttribute('src', picture.src);
      }
    }
  }
}
