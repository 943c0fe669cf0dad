import { Component, inject, input, OnInit, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { catchError, debounceTime, filter, map, Observable, of, switchMap, tap } from 'rxjs';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { Search } from '@app/components/search/search';
import { Condo } from '@app/models/condo';
import { User } from '@app/models/user';
import { Actions, withTimeout } from '@app/core/actions';
import { CondoService } from '@app/services/condo.service';
import { Dialogs } from '@app/core/dialogs';
import { Entrance } from '@app/services/entrance';
import { injectPage, Navigation } from '@app/core/navigation';
import { PushNotificationService } from '@app/services/push-notification.service';
import { UserService } from '@app/services/user.service';
import { UtilService } from '@app/services/util.service';

/** Finds a condo by its name and joins it: the end of a registration, and the way into a further condo. */
@Component({
  selector: 'signup-step-one-two',
  imports: [Header, IonButton, IonCard, IonContent, IonItem, IonRadio, IonRadioGroup, PageState, ReactiveFormsModule, Search],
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
  private readonly push = inject(PushNotificationService);
  private readonly users = inject(UserService);
  private readonly util = inject(UtilService);

  protected readonly searchControl = new FormControl('', { nonNullable: true });
  protected readonly condos = signal<Condo[]>([]);
  protected readonly selectedCondo = signal<Condo | undefined>(undefined);
  protected readonly status = signal<'SEARCHING' | 'SUCCESS' | 'ERROR' | undefined>(undefined);

  constructor() {
    this.searchControl.valueChanges
      .pipe(
        tap(() => this.condos.set([])),
        filter((text) => text.length >= 2),
        tap(() => this.status.set('SEARCHING')),
        debounceTime(800),
        switchMap((text) => this.search(text)),
        takeUntilDestroyed(),
      )
      .subscribe((condos) => {
        this.condos.set(condos ?? []);
        this.status.set(condos ? 'SUCCESS' : 'ERROR');
      });
  }

  ngOnInit(): void {
    this.user().signupStep = 0;
  }

  protected doRefresh(): void {
    this.searchControl.setValue(this.searchControl.value);
  }

  protected createCondo(): void {
    void this.navigation.push('AddNewCondoPage', { condoName: this.searchControl.value, user: this.user() });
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
    if (outcome.done) {
      await this.enter(outcome.value, chosen);
    }
  }

  private async enter(user: User, chosen: Condo): Promise<void> {
    const condo = user.getAllCondos().find(({ id }) => id === chosen.id) ?? chosen;
    if (!user.isRequesterOnCondo(condo.id)) {
      user.changeDefaultCondo(condo);
    }
    this.entrance.finishSignUp(user);
    this.push.filterNotifications(this.push.allNotifications);
    await this.redirect(condo, user);
  }

  private async redirect(condo: Condo, user: User): Promise<void> {
    if (!condo.needAccessRequest() || user.isApprovedOnCondo(condo.id)) {
      await this.navigation.setRoot('DashboardPage');
    } else if (user.hasApprovedCondo()) {
      await this.page.close();
    } else {
      await this.navigation.setRoot('PendingCondoApprovalPage', { condo, user });
    }
  }

  /** Yields nothing after a failure, so that the next text searches again. */
  private search(text: string): Observable<Condo[] | undefined> {
    const query = {
      $populate: [{ path: 'pictures', select: 'url thumbnail type format name videoThumbnail' }],
      name: { $regex: this.util.getRegexSearchString(text), $options: 'i' },
    };
    return withTimeout(this.condoService.get(query)).pipe(
      map(({ items }) => items),
      catchError(() => of(undefined)),
    );
  }
}
