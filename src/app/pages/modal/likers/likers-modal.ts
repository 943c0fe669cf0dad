/*
 * Fetches one occurrence with its likers filled in and lists their pictures and names. The opener
 * passes the occurrence's id, and the condo comes from injection. ngOnInit starts the request,
 * whose answer is turned into User objects and kept in a Loaded that both the list frame and the
 * loop in the template read.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { injectCondo } from '@app/core/condo';
import { Loaded } from '@app/core/loaded';
import { FaceDirective } from '@app/directives/face.directive';
import { listOf } from '@app/models/entity';
import { User } from '@app/models/user';
import { OccurrenceService } from '@app/services/occurrence.service';
import { AUTHOR } from '@app/util/selections';

/** The people who liked an occurrence. */
@Component({
  selector: 'likers-modal',
  imports: [FaceDirective, Group, Header, IonContent, IonIcon, ListFrame],
  template: `
    <app-header title="Pessoas que curtiram" />
    <ion-content>
      <app-list emptyText="Ninguém curtiu ainda." [list]="likers">
        <app-group>
          @for (liker of likers.value(); track liker._id) {
            <article>
              <img alt="" width="40" height="40" [face]="liker.picture" />
              <ion-icon name="thumbs-up" aria-hidden="true" />
              {{ liker.fullName }}
            </article>
          }
        </app-group>
      </app-list>
    </ion-content>
  `,
  styles: `
    article {
      display: flex;
      align-items: center;
      gap: var(--app-space-3);
      padding: var(--app-space-3) var(--app-space-4);
    }
    article ion-icon {
      margin: 20px 0 0 -22px;
      padding: 3px;
      border-radius: 50%;
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-size: 12px;
    }
  `,
})
export class LikersModal implements OnInit {
  readonly occurrenceId = input.required<string>();

  private readonly occurrences = inject(OccurrenceService);
  private readonly condo = injectCondo();
  /**
   * The path stands after the spread so that it wins over one in AUTHOR: the same selection is
   * applied to the likers instead. An answer without an occurrence hands undefined to listOf
   * rather than throwing here. The id is read when the request is made, as the required input has
   * no value during construction.
   */
  protected readonly likers = new Loaded(() =>
    this.occurrences
      .getOccurrenceById(this.condo._id, this.occurrenceId(), { $populate: [{ ...AUTHOR, path: 'likers' }] })
      .pipe(map((occurrence) => listOf(User, occurrence?.likers))),
  );

  /**
   * The earliest hook in which the required occurrenceId can be read.
   */
  ngOnInit(): void {
    void this.likers.load();
  }
}
