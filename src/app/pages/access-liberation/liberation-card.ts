/*
 * Draws one liberation with its period, its guests and its number of messages. It changes nothing
 * itself: taps go out as events, and whoever holds the card acts on them. Three computed values
 * derived from the liberation and the signed-in user settle which guests are listed, whether there
 * is an action menu and whether the key buttons show.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { PostButton } from '@app/components/feed/post-button';
import { PostCard } from '@app/components/feed/post-card';
import { IonIcon } from '@app/components/ion-icon';
import { LiberationTerms } from '@app/components/liberation/liberation-terms';
import { PlainText } from '@app/components/rich-text/plain-text';
import { SessionService } from '@app/core/session.service';
import { FaceDirective } from '@app/directives/face.directive';
import { Contact } from '@app/models/contact';
import { GateOccurrence } from '@app/models/occurrence';
import { CondoDayPipe } from '@app/pipes/condo-day.pipe';
import { NotificationBadge } from '@app/services/notification-badges';

/** Whom a resident lets in, and on which terms. */
@Component({
  selector: 'liberation-card',
  imports: [CondoDayPipe, FaceDirective, IonButton, IonIcon, LiberationTerms, PlainText, PostButton, PostCard],
  template: `
    @let one = liberation();
    <app-post-card
      icon="key-outline"
      [post]="one"
      [news]="badge()?.isNew ? 'NOVA' : ''"
      [showsStatus]="true"
      [hasAction]="hasAction()"
      (action)="action.emit()"
    >
      @if (one.description) {
        <p text [plainText]="one.description"></p>
      }
      <app-liberation-terms [liberation]="one">
        <dt>De:</dt>
        <dd>{{ one.startDate | condoDay: 'DD/MM/YY' }}</dd>
        <dt>Até:</dt>
        <dd>{{ one.endDate | condoDay: 'DD/MM/YY' }}</dd>
      </app-liberation-terms>
      <h3>Lista de pessoas</h3>
      <ul>
        @for (guest of guests(); track guest._id) {
          <li>
            <img alt="" width="44" height="44" [face]="guest.picture" />
            <div>
              {{ guest.firstName }} {{ guest.lastName }}
              @if (hasKeys()) {
                <ion-button fill="clear" (click)="key.emit(guest)">
                  <ion-icon slot="start" name="logo-whatsapp" />
                  Enviar chave de acesso
                </ion-button>
              }
            </div>
          </li>
        }
      </ul>
      <button foot postButton icon="chatbubble-outline" [hasNews]="!!badge()?.newComments" (click)="comment.emit()">
        {{ one.commentsTotal }} Mensagens
      </button>
    </app-post-card>
  `,
  styles: `
    h3 {
      margin: var(--app-space-3) 0 0;
      padding-top: var(--app-space-3);
      border-top: 1px solid var(--app-line);
      font-size: var(--app-text-small);
      font-weight: 600;
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      gap: var(--app-space-3);
      padding: var(--app-space-2) 0;
    }
    ion-button {
      --padding-start: var(--app-space-1);
      display: block;
      width: fit-content;
      margin: 0;
    }
    [text] {
      margin-top: var(--app-space-3);
    }
  `,
})
export class LiberationCard {
  readonly liberation = input.required<GateOccurrence>();
  /**
   * May be missing, in which case the card shows neither the 'NOVA' mark nor the hint of new
   * comments.
   */
  readonly badge = input<NotificationBadge>();
  /** Whether the condo has visitor keys. */
  readonly canSendKeys = input(false);
  readonly action = output();
  readonly comment = output();
  /** The guest to whom a key is to be sent. */
  readonly key = output<Contact>();

  /**
   * May be undefined here: the checks below pass it on as it is or read its id with `?.`, so keep
   * that when adding another.
   */
  private readonly user = inject(SessionService).user;
  /**
   * User contacts come first, then those of the condo. The array is new but the contacts in it
   * aren't copied, and they mustn't be: the page tells the two kinds apart by finding the emitted
   * object in `condoContacts`. The template tracks guests by `_id`, so an id should occur once
   * across both lists.
   */
  protected readonly guests = computed(() => [...this.liberation().userContacts, ...this.liberation().condoContacts]);
  /**
   * One right out of the three is enough for the menu. These are the same checks the page makes
   * for its buttons, so a new kind of action has to be added in both places.
   */
  protected readonly hasAction = computed(
    () => this.liberation().canEdit(this.user) || this.liberation().canDelete(this.user) || this.liberation().canCancel(this.user),
  );
  protected readonly hasKeys = computed(() => {
    const { endDate } = this.liberation();
    // A liberation without an end date never counts as in force here. The end itself is excluded:
    // with an end at 18:00:00, 17:59:59 passes and 18:00:00 doesn't.
    const isInForce = this.liberation().isOpened() && !!endDate && endDate.getTime() > Date.now();
    // Only the author gets the buttons, even though others in the unit may see the card: the
    // message sent with a key names the signed-in user as the one who gives it.
    return this.canSendKeys() && isInForce && this.liberation().isCreatedBy(this.user?._id);
  });
}
