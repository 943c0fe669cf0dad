/*
 * Shows a condo's areas to its staff, narrows them by search, and offers to edit, enable, disable
 * or delete one. `locals` holds the list that these steps share: it is loaded on creation, after a
 * confirmed edit and after a deletion, and follows the event for changed areas. Enabling and
 * disabling load nothing and change the status of the object in the list. Which of the two is
 * offered comes from a table keyed by status, which also names the service method to call.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { debounceTime, Observable } from 'rxjs';
import { AddButton } from '@app/components/add-button/add-button';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { Search } from '@app/components/search/search';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { WholeList } from '@app/core/whole-list';
import { HeldOrientation } from '@app/directives/held-orientation.directive';
import { ReservationLocal } from '@app/models/reservation-local';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { ReservationService } from '@app/services/reservation.service';
import { FILE_OR_VIDEO } from '@app/util/selections';
import { removeAccents } from '@app/util/texts';
import { LocalCard } from './local-card';

/** What can be done to an area in either state. */
const ENABLE_DISABLE_UTILS = {
  [ReservationLocal.STATUS_AVAILABLE]: {
    method: 'disableReservationlocal',
    loadingMessage: 'Desabilitando local',
    actionSheetLabel: 'Desabilitar',
    otherStatus: ReservationLocal.STATUS_DISABLED,
  },
  [ReservationLocal.STATUS_DISABLED]: {
    method: 'enableReservationlocal',
    loadingMessage: 'Habilitando local',
    actionSheetLabel: 'Habilitar',
    otherStatus: ReservationLocal.STATUS_AVAILABLE,
  },
} as const;

/** The areas that people book, for those who run the condo. */
@Component({
  selector: 'locals-list-page',
  hostDirectives: [HeldOrientation],
  imports: [AddButton, CurrencyPipe, Header, IonButton, IonContent, IonIcon, ListFrame, LocalCard, ReactiveFormsModule, Search, StatusChip],
  templateUrl: './locals-list-page.html',
  styleUrl: './locals.scss',
})
export class LocalsListPage {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly reservationService = inject(ReservationService);
  protected readonly condo = injectCondo();

  protected readonly searchControl = textControl();
  /** Each load begins with an empty search. What others change leaves it alone. */
  protected readonly locals = new WholeList<ReservationLocal>((): Observable<ReservationLocal[]> => {
    // Holds for the first load and for one after a failure; a list already there keeps its search
    // when it is loaded again. The reset emits nothing, so the filter is cleared directly in the
    // next step and not after the delay of the subscription. `this.locals` can be used in here
    // because the function first runs on load(), when the field has its value.
    if (!this.locals.status.isSuccess()) {
      this.searchControl.reset('', { emitEvent: false });
      this.search('');
    }
    const query = {
      $select: 'pictures rulesAttachments value name status description',
      $populate: ['pictures', 'rulesAttachments'].map((path) => ({ path, select: FILE_OR_VIDEO })),
      deleted: 'false',
      $sort: 'name',
    };
    return this.reservationService.getCondoReservationLocals(this.condo._id, query);
  }, 0);

  constructor() {
    // Filters once typing has paused for 50 ms. takeUntilDestroyed without an argument needs an
    // injection context, so this has to stay in the constructor.
    this.searchControl.valueChanges.pipe(debounceTime(50), takeUntilDestroyed()).subscribe((text) => this.search(text));
    void this.locals.load();
    follow(this.locals, 'RESERVATION-LOCALS-CHANGED');
  }

  ionViewDidEnter(): void {
    // The page that edit() opens, fetched ahead of the tap.
    this.navigation.preload('CreateLocalPage');
  }

  protected search(text: string): void {
    // Empty text gives one empty word, which is part of any text, so the whole list shows. Double
    // spaces do no harm for the same reason.
    const words = text.split(' ').map((word) => removeAccents(word));
    this.locals.search(({ name, description }) => {
      const texts = `${removeAccents(name)} ${removeAccents(description)}`;
      // The words may stand in any order, as parts of longer ones, and spread over name and
      // description: "fest sal" finds "salao de festas".
      return words.every((word) => texts.includes(word));
    });
  }

  protected async showActionSheet(local: ReservationLocal): Promise<void> {
    // Undefined for an unknown status. The middle button then becomes `false`, while editing and
    // deleting stay on offer.
    const change = changeOf(local);
    await this.dialogs.sheet({
      buttons: [
        { text: 'Editar', icon: 'create-outline', handler: () => void this.edit(local) },
        !!change && {
          text: change.actionSheetLabel,
          icon: local.isAvailable() ? 'lock-closed-outline' : 'lock-open-outline',
          handler: () => void this.enableOrDisableLocal(local),
        },
        { text: 'Apagar', icon: 'trash-outline', role: 'destructive', handler: () => void this.remove(local) },
      ],
      cancel: 'Cancelar',
    });
  }

  protected async edit(local?: ReservationLocal): Promise<void> {
    // Without an area, the page gets `local` as undefined. Closing it without a truthy result
    // leaves the list as it is.
    if (await this.navigation.openModal('CreateLocalPage', { local })) {
      await this.locals.load();
    }
  }

  protected openConfig(): void {
    // Not awaited: closing this page starts no load from here.
    void this.navigation.openModal('CondoReservationConfigModalPage');
  }

  private async enableOrDisableLocal(local: ReservationLocal): Promise<void> {
    // The `!` holds because the sheet shows this button only if changeOf found an entry. Whoever
    // calls this from elsewhere has to check that first.
    const { method, loadingMessage, actionSheetLabel, otherStatus } = changeOf(local)!;
    const { done } = await this.actions.run({
      confirm: {
        title: `${actionSheetLabel} local`,
        message: 'As reservas já realizadas para este local não sofrerão alterações',
        no: 'Cancelar',
        yes: actionSheetLabel,
      },
      loading: loadingMessage,
      // The table is `as const`, so `method` has the type of two literal names and can index the
      // service.
      request: () => this.reservationService[method](this.condo._id, local._id),
      timeout: 0,
      failure: () => ({ title: 'Ocorreu um erro...', message: 'Não foi possível alterar o status deste local. Tente novamente' }),
    });
    if (done) {
      // Only after success, and on the object itself: the next sheet for this area then offers the
      // opposite change.
      local.status = otherStatus;
    }
  }

  private async remove(local: ReservationLocal): Promise<void> {
    // `failure: false` stands where enableOrDisableLocal gives a message.
    const outcome = await this.actions.run({
      confirm: {
        title: 'Apagar local',
        subTitle: `Deseja apagar ${local.name}?`,
        message: 'Obs: O histórico de reservas deste local será mantido',
        no: 'Cancelar',
        yes: 'Apagar',
        destructive: true,
      },
      request: () => {
        // At once: on a slow line, nothing would move for seconds. After a failure, the list brings it back.
        this.locals.remove(local);
        return this.reservationService.deleteReservationLocal(this.condo._id, local._id);
      },
      failure: false,
    });
    // An error needs the load as much as success does, since the request has taken the area off
    // the list before any answer. With neither, nothing was changed and nothing is loaded.
    if (outcome.done || outcome.error) {
      await this.locals.load();
    }
  }
}

/** The change that an area's state allows. There is none for a state that this version of the app doesn't know. */
const changeOf = ({ status }: ReservationLocal) => ENABLE_DISABLE_UTILS[status as keyof typeof ENABLE_DISABLE_UTILS] ?? undefined;
