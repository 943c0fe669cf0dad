import { computed, Directive, inject, input } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions, Outcome } from '@app/core/actions';
import { Dialogs, Question } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { Condo } from '@app/models/condo';
import { Residence } from '@app/models/residence';
import { User } from '@app/models/user';

/**
 * What all lists of a residence share: whose they are, who may write, and how something is removed. The page around
 * them owns the entries, and answers each event with a new list.
 */
@Directive()
export abstract class HouseholdBlock {
  readonly residence = input<Residence>();
  readonly condo = input.required<Condo>();
  /** The signed-in one. */
  readonly user = input.required<User>();

  private readonly actions = inject(Actions);
  protected readonly dialogs = inject(Dialogs);
  protected readonly navigation = inject(Navigation);

  protected readonly hasWriteAccess = computed(() => {
    const [user, condo, residence] = [this.user(), this.condo()._id, this.residence()];
    return user.isAdminOnCondo(condo) || user.isOwnerOnCondo(condo) || !!residence?.isOwner(user._id) || !!residence?.isUser(user._id);
  });
  protected readonly residenceWord = computed(() => this.condo().words.residence.singular || 'unidade');

  /** Asks first. */
  protected remove<T>(question: Question, failure: string, request: () => Observable<T>): Promise<Outcome<T>> {
    return this.actions.run({
      confirm: { ...question, destructive: true },
      loading: 'Excluindo...',
      request,
      timeout: 0,
      failure,
    });
  }
}
