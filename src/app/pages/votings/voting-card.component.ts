/*
 * Shows one poll and takes the vote of one person. Choices, rights and results are computed from
 * the inputs, while vote sends the choice, then records it on the poll object and emits changed so
 * that the parent can react. If the vote fails and the poll's end has passed, the card reads the
 * poll again and copies its outcome onto the same object. Deletion is merely asked for, through an
 * output.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { map, Observable } from 'rxjs';
import { CommentsButton } from '@app/components/feed/comments-button';
import { LikeButton } from '@app/components/feed/like-button';
import { PostCard } from '@app/components/feed/post-card';
import { IonIcon } from '@app/components/ion-icon';
import { PlainText } from '@app/components/rich-text/plain-text';
import { Actions, answerOf } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { orFound } from '@app/core/lost-answer';
import { AppError } from '@app/models/app-error';
import { Condo } from '@app/models/condo';
import { isManager, User } from '@app/models/user';
import { VotingChoice, VotingOccurrence } from '@app/models/voting-occurrence';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { CommentModeration, moderationOf } from '@app/services/comment-moderation';
import { NotificationBadge } from '@app/services/notification-badges';
import { OccurrenceService } from '@app/services/occurrence.service';

/** Why the service takes no vote of a person, whatever they try. */
const REFUSALS = ['Defaulter residences can not vote on this voting', 'Only voters of residences can vote on this voting'];

/** A poll: its alternatives while people vote, and then how it came out. */
@Component({
  selector: 'app-voting-card',
  imports: [CommentsButton, CustomLabelsPipe, IonIcon, LikeButton, MomentPipe, PlainText, PostCard],
  templateUrl: './voting-card.component.html',
  styleUrl: './voting-card.component.scss',
})
export class VotingCardComponent {
  readonly voting = input.required<VotingOccurrence>();
  readonly condo = input.required<Condo>();
  readonly user = input.required<User>();
  readonly notificationsBadges = input<NotificationBadge>();
  readonly delete = output<VotingOccurrence>();
  readonly changed = output();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly moderation = inject(CommentModeration);
  private readonly occurrences = inject(OccurrenceService);

  protected readonly isAdmin = computed(() => isManager(this.user()));
  protected readonly canVote = computed(() => this.voting().canVote(this.user()));
  /**
   * An index into the alternatives, which vote and the check of a lost answer compare with the
   * index chosen.
   */
  protected readonly selectedChoice = computed(() => this.voting().findUserSelectedChoice(this.user()));
  protected readonly isCommentsEnabled = computed(() => moderationOf(this.voting(), this.condo()) === 'NONE');
  /** The alternative whose vote is on its way. */
  protected readonly sending = signal('');

  /**
   * Pairs each alternative with its count by position, so the order of votes must match the
   * indexes that winner and totalOfVotesFromChoice use.
   */
  protected readonly results = computed(() => {
    const voting = this.voting();
    const winner = voting.winner();
    return voting.votes.map(({ text }, index) => {
      const votes = voting.totalOfVotesFromChoice(index);
      // With 3 votes of 4 the share is 3 / 4 * 100 = 75. Before the first vote the total is 0, and
      // dividing by 1 instead gives 0 rather than NaN.
      return { text, votes, share: (votes / (voting.totalOfVotes || 1)) * 100, hasWon: index === winner };
    });
  });

  /**
   * Does nothing for the alternative already chosen, for a person who may not vote, or while
   * another vote is being sent.
   */
  protected async vote(choice: VotingChoice, index: number): Promise<void> {
    // Of two votes on their way, either might arrive last.
    if (index === this.selectedChoice() || !this.canVote() || this.sending()) {
      return;
    }
    // Held across the wait, so that the request, the second reading and the check of the end all
    // concern the poll that was voted on, even if the input has another object by then.
    const voting = this.voting();
    // Must be set before the first await, or a second tap would get past the guard above.
    this.sending.set(choice._id);
    // The second argument of orFound looks whether the vote was stored after all. It yields true
    // when the stored choice has this index, and undefined, not false, when it differs or the poll
    // is not found.
    const { done } = await this.actions.run({
      request: () =>
        orFound(this.occurrences.vote(this.condo()._id, voting._id, choice._id), () =>
          this.read(voting).pipe(map((stored) => stored?.findUserSelectedChoice(this.user()) === index || undefined)),
        ),
      timeout: 0,
      success: 'Voto computado com sucesso',
      successDuration: 2500,
      failure: (error) => ({ title: 'Voto não computado', message: this.reasonOf(error) }),
    });
    // Cleared after success and failure alike, so that another vote can be sent.
    this.sending.set('');
    if (done) {
      // The list may have caught up meanwhile, with the poll as it was before.
      this.voting().vote(choice, this.user());
      // The poll is the same object as before, and a signal does not notice a change inside the
      // object it holds. VotingsPage answers this event with feed.list.touched().
      this.changed.emit();
    } else if (voting.votingUntil < new Date().toISOString()) {
      // The comparison above is one of strings; it follows time only as long as votingUntil has
      // the UTC form that toISOString gives.
      await this.showResult(voting);
    }
  }

  /**
   * The service's text must match an entry of REFUSALS exactly; anything else gets the advice to
   * try again.
   */
  private reasonOf({ originalErrorMessage }: AppError): string {
    return REFUSALS.includes(originalErrorMessage)
      ? `Procure a administração do seu(sua) ${this.condo().words.condo.singular} para maiores esclarecimentos.`
      : 'Não foi possível contabilizar seu voto, tente novamente!';
  }

  /** The poll has ended since it was loaded. */
  private async showResult(voting: VotingOccurrence): Promise<void> {
    // A failed reading becomes null and leaves the poll untouched, since the person has already
    // been told that the vote failed.
    const ended = await answerOf(this.read(voting)).catch(() => null);
    if (ended) {
      const { isVoting, status, votes } = ended;
      // Copies three fields onto the existing object instead of replacing it, so whoever holds the
      // poll keeps the same reference.
      Object.assign(voting, { isVoting, status, votes });
    }
  }

  private read({ _id }: VotingOccurrence): Observable<VotingOccurrence | null> {
    return this.occurrences.getOccurrenceById(this.condo()._id, _id);
  }

  protected showActionSheet(): void {
    const voting = this.voting();
    // Where the person may not delete the poll, the first entry is a falsy value in place of a
    // button.
    void this.dialogs.sheet({
      buttons: [
        voting.canDelete(this.user()) && {
          text: 'Apagar',
          icon: 'trash-outline',
          role: 'destructive',
          // The card removes nothing itself; VotingsPage hears this and calls its PostRemoval.
          handler: () => this.delete.emit(voting),
        },
        this.moderation.buttonFor({
          post: voting,
          condoId: this.condo()._id,
          isBlocked: !this.isCommentsEnabled(),
          place: 'nesta enquete',
        }),
      ],
      cancel: 'Cancelar',
    });
  }
}
