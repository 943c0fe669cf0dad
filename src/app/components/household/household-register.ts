import { computed, Directive, inject, input } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/actions';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { Condo } from '@app/models/condo';
import { Residence } from '@app/models/residence';
import { User } from '@app/models/user';

/**
 * What the lists of a residence share: who may write, the menu of a row, and the removal. The page around them owns
 * the entries, and answers each event with a new list.
 */
@Directive()
export abstract class HouseholdRegister {
  readonly residence = input<Residence>();
  readonly condo = input.required<Condo>();
  /** The signed-in one. */
  readonly user = input.required<User>();

  private readonly actions = inject(Actions);
  protected readonly dialogs = inject(Dialogs);
  protected readonly navigation: Navigation = inject(Navigation);

  protected readonly hasWriteAccess = computed(() => {
    const [user, condo, residence] = [this.user(), this.condo()._id, this.residence()];
    return user.isAdminOnCondo(condo) || user.isOwnerOnCondo(condo) || !!residence?.isOwner(user._id) || !!residence?.isUser(user._id);
  });
  protected readonly residenceWord = computed(() => this.condo().words.residence.singular || 'unidade');

  protected async showOptions(...buttons: SheetButton[]): Promise<void> {
    if (this.hasWriteAccess()) {
      await this.dialogs.sheet({ buttons });
    }
  }

  /** Asks first, and yields whether the entry is gone. */
  protected async remove(title: string, message: string, failure: string, request: () => Observable<unknown>): Promise<boolean> {
    const { done } = await this.actions.run({
      confirm: { title, message, subTitle: 'Cuidado', destructive: true },
      loading: 'Excluindo...',
      request,
      timeout: 0,
      failure,
    });
    return done;
  }
}
