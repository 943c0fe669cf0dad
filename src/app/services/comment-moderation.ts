/*
 * Tells which comment moderation holds for a post, and builds the action sheet button that
 * switches it. The button's handler runs a confirmed request through `Actions`, with
 * `OccurrenceService` doing the call. Once that is done, the new setting is written into the post
 * in hand, where `moderationOf` finds it without another read.
 */
import { inject, Injectable } from '@angular/core';
import { Actions } from '@app/core/actions';
import { SheetButton } from '@app/core/dialogs';
import { Condo } from '@app/models/condo';
import { Occurrence } from '@app/models/occurrence';
import { OccurrenceService } from './occurrence.service';

/**
 * The handlers change `post` itself, so it should be the object that the page shows, not a copy.
 */
interface Thread {
  post: Occurrence;
  condoId: string;
  isBlocked: boolean;
  /** The post in the questions' words. */
  place: 'neste aviso' | 'nesta enquete';
}

/** Who may comment on a post: as it says itself, or else as its condo does. */
export function moderationOf({ params }: Occurrence, condo: Condo): string | undefined {
  // A post's own 'NONE' wins over a condo's 'REQUIRED'. With 'CONDO_DEFAULT', or no setting, the
  // condo's value counts, and the result is `undefined` when the condo has none either.
  const own = params['commentsModeration'];
  return own && own !== 'CONDO_DEFAULT' ? own : condo.params?.['commentsModeration'];
}

/** How managers block the comments on a post, and let people write again. */
@Injectable({ providedIn: 'root' })
export class CommentModeration {
  private readonly actions = inject(Actions);
  private readonly occurrences = inject(OccurrenceService);

  /** For the post's action sheet. */
  buttonFor(thread: Thread): SheetButton {
    // `isBlocked` is read as the button is built, and the handlers don't update it. After a change
    // the caller needs a new thread and a new button.
    return thread.isBlocked
      ? { text: 'Liberar comentários', icon: 'chatbubbles-outline', handler: () => void this.enableCommentsOnOccurrence(thread) }
      : { text: 'Bloquear comentários', icon: 'remove-circle-outline', handler: () => void this.disableCommentsOnOccurrence(thread) };
  }

  private async enableCommentsOnOccurrence({ post, condoId, place }: Thread): Promise<void> {
    const { done } = await this.actions.run({
      confirm: {
        title: 'Liberar comentários',
        message: `Deseja realmente liberar os comentários ${place}?`,
        no: 'Cancelar',
        yes: 'Liberar',
      },
      loading: 'Liberando comentários...',
      request: () => this.occurrences.enableCommentsOnOccurrence(condoId, post._id),
      failure: () => ({ title: 'Erro', message: 'Não foi possível liberar os comentários, tente novamente' }),
    });
    // Without `done` the post keeps its old setting, so the page doesn't show a change that wasn't
    // made.
    if (done) {
      post.params = { commentsModeration: 'NONE' };
    }
  }

  private async disableCommentsOnOccurrence({ post, condoId, place }: Thread): Promise<void> {
    const { done } = await this.actions.run({
      confirm: {
        title: 'Bloquear comentários',
        message: `Deseja realmente bloquear os comentários ${place}?`,
        no: 'Cancelar',
        yes: 'Bloquear',
      },
      loading: 'Bloqueando comentários...',
      request: () => this.occurrences.disableCommentsOnOccurrence(condoId, post._id),
      success: 'Comentários bloqueados',
      failure: () => ({ title: 'Erro', message: 'Não foi possível bloquear os comentários, tente novamente' }),
    });
    if (done) {
      // From here on the post has a setting of its own, and the condo's default no longer counts
      // for it.
      post.params = { commentsModeration: 'REQUIRED' };
    }
  }
}
