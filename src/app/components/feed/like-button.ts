import { Component, computed, inject, input, output, signal } from '@angular/core';
import { Observable } from 'rxjs';
import { idOf } from '@app/models/entity';
import { Occurrence } from '@app/models/occurrence';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { OccurrenceService } from '@app/services/occurrence.service';
import { SessionService } from '@app/core/session.service';
import { PostButton } from './post-button';

/** Likes a post or takes the like back; the next tap counts once the service has answered. */
@Component({
  selector: 'app-like-button',
  imports: [PostButton],
  template: `
    <button
      postButton
      icon="thumbs-up"
      [class]="isLiked() ? 'liked' : 'notLiked'"
      [attr.aria-pressed]="isLiked()"
      [hasNews]="hasNews()"
      [disabled]="isBusy()"
      (click)="likeOccurrence()"
    >
      {{ post().likers.length }} Curtidas
    </button>
  `,
  styles: `
    .liked {
      color: var(--ion-color-primary);
      font-weight: 600;
    }
  `,
})
export class LikeButton {
  readonly post = input.required<Occurrence>();
  readonly condoId = input.required<string>();
  readonly hasNews = input(false);
  /** Whether a like that fails is taken back without a word. */
  readonly isSilent = input(false);

  /** The like counts, or no longer does: see `PagedList.touched`. */
  readonly changed = output();

  protected readonly isBusy = signal(false);
  protected readonly isLiked = computed(() => this.post().likers.some((liker) => idOf(liker) === this.user._id));
  private readonly user = inject(SessionService).user!;
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly occurrences = inject(OccurrenceService);

  protected async likeOccurrence(): Promise<void> {
    // The button is disabled only once it is drawn anew.
    if (this.isBusy()) {
      return;
    }
    const { _id } = this.post();
    const wasLiked = this.isLiked();
    this.isBusy.set(true);
    if (wasLiked) {
      this.show(!(await this.send(() => this.occurrences.dislikeOcurrence(this.condoId(), _id), 'descurtir')));
    } else {
      this.show(true);
      this.show(await this.send(() => this.occurrences.likeOcurrence(this.condoId(), _id), 'curtir'));
    }
    this.changed.emit();
    this.isBusy.set(false);
  }

  /** The list may have read the post anew before the answer comes: it counts in the present one. */
  private show(isLiked: boolean): void {
    const post = this.post();
    const others = post.likers.filter((liker) => idOf(liker) !== this.user._id);
    post.likers = isLiked ? [...others, this.user] : others;
  }

  private async send(request: () => Observable<unknown>, verb: string): Promise<boolean> {
    const { done } = await this.actions.run({
      request,
      failure: !this.isSilent() && `Não foi possível ${verb} a ocorrência, tente novamente`,
      failureDuration: 4000,
    });
    return done;
  }
}
