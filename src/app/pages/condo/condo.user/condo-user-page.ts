/*
 * Shows one condo with its staff and carries out the person's departure from it. Leaving goes
 * through fixed steps: whoever holds a post is first checked for being the last member, then the
 * removal is confirmed and sent, and after success the app either signs out or carries on with a
 * renewed user. Two flags accompany this, a local signal for the page and one on the shared
 * entrance service, and both are cleared at the end whether or not the person has left.
 */
import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { map, Observable } from 'rxjs';
import { Fact } from '@app/components/facts/fact';
import { Portrait } from '@app/components/facts/portrait';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { Actions, answerOf, latestOf } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { orFound } from '@app/core/lost-answer';
import { SessionService } from '@app/core/session.service';
import { hasUnsavedText } from '@app/core/unsaved';
import { Condo } from '@app/models/condo';
import { StaffGroups } from '@app/pages/condo/staff-groups';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { CondoService } from '@app/services/condo.service';
import { Entrance } from '@app/services/entrance';
import { UserService } from '@app/services/user.service';
import { formatCep, formatPhoneToShow } from '@app/util/formatters';
import { capitalizeText } from '@app/util/texts';

/** One of the person's condos: where it is, who runs it, and the way out of it. */
@Component({
  selector: 'condo-user-page',
  imports: [CustomLabelsPipe, Fact, Group, Header, IonButton, IonContent, IonSpinner, PageState, Portrait, StaffGroups],
  templateUrl: './condo-user-page.html',
  styleUrl: './condo-user-page.scss',
})
export class CondoUserPage {
  readonly condo = input.required<Condo>();

  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly session = inject(SessionService);
  /**
   * Taken once when the page is made, which needs a signed-in person. A record that replaces it in
   * the session later isn't seen here.
   */
  private readonly user = this.session.user!;
  private readonly users = inject(UserService);

  protected readonly isLeaving = signal(false);
  /**
   * The condo is read inside the function because a required input has no value yet while the
   * fields are being set up.
   */
  protected readonly staff = new Loaded(() => this.condoService.getStaff(this.condo()._id));
  /**
   * Fixes the type parameter for the template, which can't give one itself; at run time it is the
   * same function.
   */
  protected readonly formatCepToShow = formatCep<string>;
  protected readonly formatPhoneToShow = formatPhoneToShow<string>;

  /**
   * Ionic calls this at each entry, also on the way back from a page further on, so the staff is
   * read again then.
   */
  ionViewWillEnter(): void {
    // Who waits for an answer doesn't get to see the people.
    if (!this.user.isRequesterOnCondo(this.condo()._id)) {
      void this.staff.refresh();
    }
  }

  protected async askToRemoveUser({ _id, words }: Condo): Promise<void> {
    const word = words.condo.singular;
    // Ownership is checked first, so somebody who is both owner and administrator is called
    // "síndico". For others the text stays empty, which is falsy and skips the check for being
    // alone.
    const post = this.user.isOwnerOnCondo(_id) ? 'síndico' : this.user.isAdminOnCondo(_id) ? 'administrador' : '';
    if (post && !(await this.isAlone(_id))) {
      await this.dialogs.toast(`Você não pode deixar este(a) ${word} enquanto for ${post}.`);
      return;
    }
    // `done` stays false for a departure that didn't happen, and then the steps for signing out
    // are passed over.
    const { done } = await this.actions.run({
      confirm: {
        title: 'Gostaria realmente de sair?',
        subTitle: `Você perderá todos os seus acessos e registros referente a este(a) ${word}.`,
        destructive: true,
      },
      // The flags are set in here and not before `run`, so that they go up when the request is
      // made and not while the question is still open.
      request: () => {
        this.isLeaving.set(true);
        // The news of it may be faster than the answer.
        this.entrance.isLeaving = true;
        // Gives `hasLeft` along as a second way to learn the result: if the answer to the removal
        // gets lost, the person's own record can still tell that it worked.
        return orFound(this.condoService.removeUserFromCondo(_id, this.user._id), () => this.hasLeft(_id), 100_000);
      },
      timeout: 0,
      failure: `Não foi possivel realizar a sua saída do(a) ${word}!`,
    });
    if (done) {
      await this.leaveApp();
      await this.dialogs.success(`${capitalizeText(word)} deixado com sucesso!`);
    }
    // Also reached after a refusal or a failure, where `leaveApp` hasn't cleared the flag on the
    // entrance.
    this.entrance.isLeaving = false;
    this.isLeaving.set(false);
  }

  /** Leaving one condo ends the sign-in, but not for whoever went back meanwhile and is writing in another one. */
  private async leaveApp(): Promise<void> {
    // The user is fetched just when unsaved text exists. Without it `user` stays undefined and the
    // sign-out below follows at once.
    const user = hasUnsavedText() ? await latestOf(this.users.getMe()) : undefined;
    this.entrance.isLeaving = false;
    if (user?.hasApprovedCondo()) {
      this.session.renew(user);
    } else {
      await this.entrance.leave();
    }
  }

  /** The last one takes their post along: there is nobody to hand it over to. */
  private async isAlone(condoId: string): Promise<boolean> {
    // The page counts as busy during this look-up too. It is released again before the question
    // appears, and `request` sets it anew.
    this.isLeaving.set(true);
    // Two records are enough to tell one member from several. People who still wait for approval
    // are filtered out, so a single administrator with three open requests counts as alone.
    const members = this.condoService.getUsers(condoId, { condosRequester: { $ne: condoId }, $select: '_id', $limit: 2 });
    // A failed look-up gives an empty list. Its length of 0 isn't 1, so the person counts as not
    // alone and has to stay while they hold the post.
    const { items } = await answerOf(members).catch(() => ({ items: [] }));
    this.isLeaving.set(false);
    return items.length === 1;
  }

  /** Nobody looks themself up among the people of a condo that they have left. */
  private hasLeft(condoId: string): Observable<true | undefined> {
    // Gives true when no condo of the person has this id, which includes having no condos at all.
    // A false becomes undefined, the value that stands for "not found".
    return this.users.getMe().pipe(map((user) => user.getAllCondos().every(({ _id }) => _id !== condoId) || undefined));
  }
}
