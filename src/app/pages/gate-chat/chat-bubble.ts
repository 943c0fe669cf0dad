/*
 * Draws one chat message as a bubble whose colour and alignment follow from the side it is given,
 * with the answered message as a tappable quote on top. The body is projected by the parent, so
 * `message` is read here for the quote alone. The bubble keeps no folding state: a tap on the
 * quote goes out as an event, and the quote unfolds once the parent changes `isWhole`. The name
 * rule and the time format are exported, so that other views can show authors and moments alike.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { SessionService } from '@app/core/session.service';
import { ChatMessage } from '@app/models/chat-message';
import { User } from '@app/models/user';
import { MomentPipe } from '@app/pipes/moment.pipe';

/** Whose message it is to the reader: the own one, that of the other side, or that of another person at the gate. */
export type ChatSide = 'own' | 'other' | 'colleague';

export const MESSAGE_TIME = 'DD/MM/YYYY HH:mm';

/** The author as the reader calls them. */
export const authorName = (author: User | null | undefined, reader: User): string =>
  author?._id === reader._id ? 'Você' : (author?.fullName ?? '');

/** A message in the conversation with the gate, with what it answers above it. What stands in it is up to the page. */
@Component({
  selector: 'chat-bubble',
  host: { '[class]': 'side()' },
  imports: [MomentPipe],
  template: `
    @if (message().replyTo; as answered) {
      <button type="button" class="quote" [class.whole]="isWhole()" [attr.aria-expanded]="isWhole()" (click)="unfold.emit()">
        <span class="author">{{ answeredAuthor() }}</span>
        <time>{{ answered.createdAt | moment: timeFormat }}</time>
        <span class="text">{{ answered.messageBody }}</span>
      </button>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
      width: fit-content;
      min-width: 11rem;
      max-width: min(86%, 30rem);
      padding: var(--app-space-2) var(--app-space-3);
      border-radius: var(--app-radius);
      overflow-wrap: anywhere;
    }
    :host(.own) {
      margin-inline-start: auto;
      border-end-end-radius: 4px;
      background: var(--ion-color-light-shade);
      color: var(--ion-text-color);
    }
    :host(.other),
    :host(.colleague) {
      border-end-start-radius: 4px;
    }
    :host(.other) {
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
    }
    :host(.colleague) {
      background: var(--ion-color-light);
      color: var(--ion-text-color);
    }
    :host ::ng-deep a {
      color: inherit;
    }
    .quote {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      gap: 0 var(--app-space-3);
      width: 100%;
      min-height: var(--app-target);
      margin-bottom: var(--app-space-2);
      padding: var(--app-space-2);
      border-inline-start: 3px solid currentcolor;
      border-radius: var(--app-space-1);
      background: rgb(255 255 255 / 45%);
      color: inherit;
      font: inherit;
      font-size: var(--app-text-small);
      text-align: start;
    }
    :host(.other) .quote {
      background: rgb(0 0 0 / 22%);
    }
    .author {
      overflow: hidden;
      max-width: 100%;
      font-weight: 600;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    .text {
      display: -webkit-box;
      flex: 1 0 100%;
      overflow: hidden;
      margin-top: 2px;
      white-space: pre-wrap;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 3;
    }
    .whole .text {
      display: block;
    }
  `,
})
export class ChatBubble {
  readonly message = input.required<ChatMessage>();
  /**
   * Becomes the class of the host element, so its values have to match the selectors in the
   * styles.
   */
  readonly side = input.required<ChatSide>();
  /** Whether the answered text is shown in full. */
  readonly isWhole = input(false);
  /**
   * Unless the parent flips `isWhole` in answer to this, the quote stays cut at three lines.
   */
  readonly unfold = output();

  protected readonly timeFormat = MESSAGE_TIME;
  /**
   * Read once when the bubble is created, so somebody must be signed in by then: `authorName`
   * reads the reader's `_id` without a check.
   */
  private readonly reader = inject(SessionService).user!;
  /**
   * A message that answers nothing gives an undefined author and so '', while a quote of the
   * reader's own message gives "Você".
   */
  protected readonly answeredAuthor = computed(() => authorName(this.message().replyTo?.createdBy, this.reader));
}
