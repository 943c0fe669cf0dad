import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { filter, interval, merge, Observable, of, switchMap } from 'rxjs';
import { Header } from '@app/components/header/header';
import { woken } from '@app/device/connection';
import { PageState } from '@app/components/list/page-state';
import { Search } from '@app/components/search/search';
import { Condo } from '@app/models/condo';
import { User } from '@app/models/user';
import { Actions } from '@app/core/actions';
import { CondoService } from '@app/services/condo.service';
import { Dialogs } from '@app/core/dialogs';
import { Entrance } from '@app/services/entrance';
import { injectPage, Navigation } from '@app/core/navigation';
import { Once } from '@app/core/once';
import { PageAnswer, PagedList } from '@app/core/paged-list';
import { SessionService } from '@app/core/session.service';
import { NotificationService } from '@app/services/notification.service';
import { PushNotificationService } from '@app/services/push-notification.service';
import { UserService } from '@app/services/user.service';
import { UtilService } from '@app/services/util.service';
import { FILE_OR_VIDEO } from '@app/util/selections';
import { namedBy } from './condo-search';

/** Milliseconds between the questions whether a condo has added the person. */
const PAUSE = 10_000;

/** Finds a condo by its name and joins it: the end of a registration, and the way into a further condo. */
@Component({
  selector: 'signup-step-one-two',
  imports: [Header, IonButton, IonCard, IonContent, IonItem, IonRadio, IonRadioGroup, PageState, Search],
  templateUrl: './signup-step-two-page.html',
  styleUrl: './signup-step-two-page.scss',
})
export class SignUpStepTwoPage implements OnInit {
  readonly user = input.required<User>();
  readonly page = injectPage();

  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly navigation = inject(Navigation);
  private readonly notifications = inject(NotificationService);
  private readonly push = inject(PushNotificationService);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  private readonly util = inject(UtilService);

  protected readonly condos = new PagedList<Condo>(({ search }) => this.find(search), { pause: 800 });
  protected readonly selectedCondo = signal<Condo | undefined>(undefined);
  /** The choice where the search leaves it out: "Finalizar" takes it all the same. */
  protected readonly hiddenChoice = computed(() => {
    const chosen = this.selectedCondo();
    return this.condos.items().some(({ id }) => id === chosen?.id) ? undefined : chosen;
  });
  private readonly founding = new Once();

  constructor() {
    // Who belongs to no condo yet gets no pushes: whether one has added them, the app asks.
    const waits = () => !document.hidden && !this.selectedCondo() && !this.user().hasApprovedCondo();
    this.entrance
      .userAt(merge(woken, interval(PAUSE)).pipe(filter(waits)))
      .pipe(
        filter((user) => user.hasApprovedCondo() || user.getAllCondos().length > this.user().getAllCondos().length),
        // Whoever has chosen one meanwhile, or founded one without an answer, is on their way.
        filter((user) => !this.selectedCondo() && !user.condosOwner.length),
        takeUntilDestroyed(),
      )
      .subscribe((user) => void this.followInvitation(user));
  }

  ngOnInit(): void {
    this.user().signupStep = 0;
  }

  private async followInvitation(user: User): Promise<void> {
    // Over it may lie the form of a new condo.
    if (await this.navigation.isActive('SignUpStepTwoPage')) {
      this.session.token = user.token;
      await this.entrance.enter(user, this.notifications.getMyNotifications());
    }
  }

  protected async createCondo(): Promise<void> {
    const created = await this.navigation.ask('AddNewCondoPage', {
      condoName: this.condos.search(),
      user: this.user(),
      once: this.founding,
    });
    if (created) {
      void this.dialogs.toast('Condomínio cadastrado com sucesso!', 2500);
      // Its founder is one tap away from it, by whatever name it was looked for.
      this.selectedCondo.set(created);
      this.condos.searchFor(created.name);
      void this.condos.load();
    }
  }

  async onSubmit(): Promise<void> {
    const chosen = this.selectedCondo();
    if (!chosen) {
      await this.dialogs.toast('Selecione um condomínio...', 2500);
      return;
    }
    const outcome = await this.actions.run({
      loading: 'Entrando...',
      request: () => this.condoService.addCondoUser(chosen._id, this.user()._id).pipe(switchMap(() => this.users.getMe())),
    });
    if (!outcome.done) {
      return;
    }
    if (this.session.user?.hasApprovedCondo() && !(await this.navigation.isActive('SignUpStepTwoPage'))) {
      // Whoever went back meanwhile may be writing in their own condo.
      this.session.renew(outcome.value);
    } else {
      await this.enter(outcome.value, chosen);
    }
  }

  private async enter(user: User, chosen: Condo): Promise<void> {
    const isNew = !this.session.user?.hasApprovedCondo();
    const condo = user.getAllCondos().find(({ id }) => id === chosen.id) ?? chosen;
    const home = user.isRequesterOnCondo(condo.id) ? user.defaultCondo : condo;
    if (home === condo) {
      user.changeDefaultCondo(condo);
    } else {
      // Until the condo answers, whoever has others goes on where the app stands.
      this.session.renew(user);
    }
    this.entrance.finishSignUp(user, home);
    this.push.filterNotifications(this.push.allNotifications);
    await this.redirect(condo, user, isNew);
  }

  private async redirect(condo: Condo, user: User, isNew: boolean): Promise<void> {
    // Another condo may have added a newcomer meanwhile, who has no page to go back to.
    if (!condo.needAccessRequest() || user.isApprovedOnCondo(condo.id) || (isNew && user.hasApprovedCondo())) {
      await this.navigation.setRoot('DashboardPage');
    } else if (user.hasApprovedCondo()) {
      await this.page.close();
    } else {
      await this.navigation.setRoot('PendingCondoApprovalPage', { condo, user });
    }
  }

  private find(text: string): Observable<PageAnswer<Condo>> {
    if (text.trim().length < 2) {
      return of({ items: [] });
    }
    return this.condoService.get({
      $populate: [{ path: 'pictures', select: FILE_OR_VIDEO }],
      ...namedBy(text, this.util.getRegexSearchString),
    });
  }
}
