/*
 * Draws the comment count of a post as a button that opens `CommentModalPage`. The count is read
 * from the post, while the parent tells whether comments are blocked and whether there is news, so
 * this component loads nothing itself.
 */
import { Component, inject, input } from '@angular/core';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Occurrence } from '@app/models/occurrence';
import { isManager } from '@app/models/user';
import { PostButton } from './post-button';

/** Leads to what people say about a post. Blocked comments are left to the managers, whose button is red then. */
@Component({
  selector: 'app-comments-button',
  imports: [PostButton],
  template: `
    @if (isManager || !isBlocked()) {
      <button
        postButton
        icon="chatbubble-outline"
        [hasNews]="hasNews()"
        [iconColor]="isBlocked() ? '#fda4a4' : 'var(--app-status-grey)'"
        (click)="showCommentModal()"
      >
        {{ post().commentsTotal }} Comentários
      </button>
    }
  `,
})
export class CommentsButton {
  readonly post = input.required<Occurrence>();
  readonly condoId = input.required<string>();
  readonly isBlocked = input.required<boolean>();
  readonly hasNews = input(false);

  /**
   * Calls the imported function of the same name, which the field doesn't hide, as a field is
   * reached through `this` only. The result is a plain boolean, so the template reads it without a
   * call, unlike `isBlocked()`.
   */
  protected readonly isManager = isManager(inject(SessionService).user);
  private readonly navigation = inject(Navigation);

  protected showCommentModal(): void {
    void this.navigation.openModal('CommentModalPage', { occurrence: this.post(), condoId: this.condoId() });
  }
}
