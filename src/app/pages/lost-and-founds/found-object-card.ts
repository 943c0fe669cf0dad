/*
 * Draws one found object as a card with its picture, title, place and day, and adds who collected
 * it and when once it is closed. The elapsed time is computed from the object and from today's
 * date, so it follows a changed entry as well as a new day. Whatever the parent places between the
 * tags is projected below these details.
 */
import { Component, computed, input } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonIcon } from '@app/components/ion-icon';
import { injectToday } from '@app/core/clock';
import { File } from '@app/models/file';
import { LostAndFound } from '@app/models/lost-and-found';
import { MomentPipe } from '@app/pipes/moment.pipe';
import dayjs from '@app/util/dayjs';
import 'dayjs/plugin/relativeTime';

/** An object that was found: its picture, where, and when. What can be done with it stands inside. */
@Component({
  selector: 'found-object-card',
  imports: [IonCard, IonIcon, MomentPipe],
  template: `
    @let one = object();
    <ion-card>
      <img alt="" loading="lazy" [class.empty]="!one.picture.url" [src]="one.picture.url || noImage" />
      <h2>{{ one.title }}</h2>
      <p><ion-icon name="location-outline" /> {{ one.local }}</p>
      <p><ion-icon name="calendar-outline" /> {{ one.foundAt | moment: 'DD/MM/YYYY' }} - {{ since() }}</p>
      @if (one.status === 'CLOSED') {
        <p><ion-icon name="person-outline" /> {{ one.withdrawBy }}</p>
        <p><ion-icon name="checkmark" /> {{ one.withdrawAt | moment: 'DD/MM/YYYY - HH:mm' }}</p>
      }
      <ng-content />
    </ion-card>
  `,
  styles: `
    ion-card:is(.ios, .md) {
      padding-bottom: var(--app-space-1);
      color: var(--ion-text-color);
      font-size: var(--app-text);
    }
    /* As high before the picture has come. */
    img {
      width: 100%;
      aspect-ratio: 8 / 5;
      margin-bottom: var(--app-space-3);
      background: var(--ion-color-light);
      object-fit: cover;
    }
    .empty {
      object-fit: scale-down;
    }
    h2 {
      margin: 0 var(--app-space-4) var(--app-space-2);
      font-size: 1.1875rem;
      font-weight: 700;
      text-align: center;
      overflow-wrap: anywhere;
    }
    p {
      display: flex;
      gap: var(--app-space-2);
      margin: 0 var(--app-space-4) var(--app-space-1);
      overflow-wrap: anywhere;
    }
    p:last-of-type {
      margin-bottom: var(--app-space-3);
    }
    ion-icon {
      flex: none;
      margin-top: 2px;
      color: var(--app-muted);
      font-size: 1.125rem;
    }
  `,
})
export class FoundObjectCard {
  readonly object = input.required<LostAndFound>();

  /**
   * A template can't reach imported names, so the constant is exposed as a field.
   */
  protected readonly noImage = File.NO_IMAGE;
  private readonly today = injectToday();
  /** In whole days: nobody knows the hour at which it was lost. */
  protected readonly since = computed(() => {
    // Cutting off the hour leaves whole days to compare: found on the 3rd at 22:00 and seen on the
    // 5th, the object is two days old, not one and some hours.
    const found = dayjs(this.object().foundAt).startOf('day');
    // Anything not before today reads "hoje", a later date included. Without this case, from would
    // word a distance of zero in seconds.
    return found.isBefore(this.today()) ? found.from(this.today()) : 'hoje';
  });
}
