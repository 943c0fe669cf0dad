import { Component, inject, input, OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { FaceDirective } from '@app/directives/face.directive';
import { Json } from '@app/models/entity';
import { Status } from '@app/models/status';
import { answerOf } from '@app/core/actions';
import { OccurrenceService } from '@app/services/occurrence.service';
import { SessionService } from '@app/core/session.service';

const WITH_LIKERS =
  '?' +
  [
    '$populate[0][path]=likers',
    '$populate[0][select]=firstName lastName picture',
    '$populate[0][populate][0][path]=picture',
    '$populate[0][populate][0][select]=url thumbnail type format name',
  ].join('&');

/** The people who liked an occurrence. */
@Component({
  selector: 'likers-modal',
  imports: [FaceDirective, Header, IonContent, IonIcon, PageState],
  template: `
    <app-header title="Pessoas que curtiram" />
    <ion-content>
      @if (status.isProcessing()) {
        <app-page-state kind="loading" />
      } @else if (status.isError()) {
        <app-page-state kind="error" (retry)="getLikers()" />
      }
      <ul>
        @for (liker of likers(); track liker['_id']) {
          <li>
            <img alt="" width="40" height="40" [face]="liker['picture']" />
            <ion-icon name="thumbs-up" aria-hidden="true" />
            {{ liker['firstName'] }} {{ liker['lastName'] }}
          </li>
        }
      </ul>
    </ion-content>
  `,
  styles: `
    ul {
      max-width: var(--app-width);
      margin: 0 auto;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      gap: var(--app-space-3);
      padding: var(--app-space-3) var(--app-space-4);
      border-bottom: 1px solid var(--app-line);
    }
    li ion-icon {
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
  private readonly condo = inject(SessionService).user!.defaultCondo!;
  protected readonly likers = signal<Json[]>([]);
  protected readonly status = new Status();

  ngOnInit(): void {
    void this.getLikers();
  }

  protected async getLikers(): Promise<void> {
    this.status.setAsProcessing();
    try {
      const occurrence = await answerOf(this.occurrences.getOccurrenceById(this.condo._id, this.occurrenceId(), WITH_LIKERS));
      this.likers.set((occurrence?.likers ?? []) as Json[]);
      this.status.setAsSuccess();
    } catch {
      this.status.setAsError();
    }
  }
}
