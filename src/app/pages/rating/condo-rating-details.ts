/*
 * Lists the ratings of one place, ten to a page and newest first, with the author and unit of each
 * joined in by the query. The place comes in as a required input, which the page loader reads at
 * each request, so loading starts in ngOnInit and not earlier.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { Stars } from '@app/components/stars/stars';
import { injectCondo } from '@app/core/condo';
import { PagedList } from '@app/core/paged-list';
import { EMPTY_PICTURE, FaceDirective } from '@app/directives/face.directive';
import { CondoRating, CondoRatingLocal } from '@app/models/condo-rating';
import { TimeAgoPipe } from '@app/pipes/time-ago.pipe';
import { CondoRatingLocalService } from '@app/services/condo-rating-local.service';
import { AUTHOR, UNIT } from '@app/util/selections';

/** What people think of a place: the mean of all, then each rating with its author. */
@Component({
  selector: 'condo-rating-details',
  imports: [FaceDirective, Header, IonCard, IonContent, ListFrame, Stars, TimeAgoPipe],
  templateUrl: './condo-rating-details.html',
  styleUrl: './condo-rating-details.scss',
})
export class CondoRatingDetails implements OnInit {
  readonly condoRatingLocal = input.required<CondoRatingLocal>();

  private readonly condo = injectCondo();
  private readonly photos = inject(PhotoViewer);
  private readonly ratingService = inject(CondoRatingLocalService);

  /**
   * Building the list only stores the loader. Its callback must not run during construction,
   * because a required input throws when read before it is set.
   */
  protected readonly condoRatings = new PagedList<CondoRating>(
    ({ page, limit }) =>
      this.ratingService.getRate(this.condo._id, this.condoRatingLocal()._id, {
        $populate: [AUTHOR, UNIT],
        $limit: limit,
        $page: page,
        $sort: '-createdAt',
      }),
    { limit: 10 },
  );

  ngOnInit(): void {
    void this.condoRatings.load();
  }

  protected authorOf({ createdBy, residence }: CondoRating): string {
    // The filter drops a missing unit together with its dash: 'Ana Lima' with unit '101' gives
    // 'Ana Lima - 101', without a unit just 'Ana Lima'.
    return [`${createdBy?.firstName} ${createdBy?.lastName}`, residence?.identification].filter(Boolean).join(' - ');
  }

  protected showImageOnViewer({ createdBy }: CondoRating): void {
    // An author without a picture, or with an empty address for it, opens the placeholder image
    // instead.
    void this.photos.show(createdBy?.picture?.url || EMPTY_PICTURE);
  }
}
