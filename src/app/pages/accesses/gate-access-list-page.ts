/*
 * Lists the accesses of the whole condo, at first those of today, and lets the gate add or cancel
 * one. Both actions end in a fresh load by different ways: cancelling calls it directly, while
 * adding sets the last day and leaves the load to the list's own subscription. The visible rows,
 * the search and the day range all live in the one `AccessList`.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { Access } from '@app/models/access';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { AccessService } from '@app/services/access.service';
import dayjs from '@app/util/dayjs';
import { UNIT } from '@app/util/selections';
import { AccessList, person } from './access-list';
import { AccessListFrame } from './access-list-frame';
import { AccessRow } from './access-row';

/** Everybody who came in or went out, for the people at the gate. */
@Component({
  selector: 'gate-access-list-page',
  imports: [AccessListFrame, AccessRow, AddButton, CustomLabelsPipe, Header, IonButton, IonContent, IonIcon],
  templateUrl: './gate-access-list-page.html',
  styleUrl: './gate-access-list-page.scss',
})
export class GateAccessListPage {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly service = inject(AccessService);
  private readonly condo = injectCondo();

  /**
   * First and last day are both today at the start, and the days can go back one year. No
   * residence stands in the query, so it covers every unit.
   */
  protected readonly list = new AccessList({ first: dayjs(), earliest: dayjs().subtract(1, 'year') }, () => ({
    $populate: [
      person('condoContact'),
      UNIT,
      person('approvedBy'),
      { path: 'condoVehicle', select: 'plate model type brand color pictures' },
    ],
    $sort: '-createdAt',
  }));
  protected readonly showSearch = signal(false);
  private readonly content = viewChild.required(IonContent);

  /**
   * Coming back to the page keeps what is loaded. A load starts here if none has succeeded yet,
   * for instance after a failure.
   */
  ionViewWillEnter(): void {
    if (!this.list.accesses.status.isSuccess()) {
      void this.list.accesses.load();
    }
  }

  protected toggleSearch(): void {
    this.showSearch.update((isShown) => !isShown);
    void this.content().scrollToTop();
  }

  /**
   * Leaving the other page without a record changes nothing here. Setting the day emits a change
   * even when it is today already, so the new access shows up in that case as well.
   */
  protected async createAccess(): Promise<void> {
    if (await this.navigation.ask('GateNewAccessPage')) {
      void this.content().scrollToTop();
      // The list then loads the days until today, whatever they were before.
      this.list.endDate.setValue(this.list.maxDate());
    }
  }

  protected async showActionSheet(access: Access): Promise<void> {
    await this.dialogs.sheet({
      buttons: [{ text: 'Cancelar acesso', icon: 'swap-horizontal', role: 'destructive', handler: () => void this.cancelAccess(access) }],
      cancel: 'Cancelar',
    });
  }

  /**
   * Nothing is deleted: the update sends the status alone and leaves the other data of the access
   * out. The list is loaded again to show the new state, but stays as it is when the action wasn't
   * done.
   */
  private async cancelAccess({ _id }: Access): Promise<void> {
    const { done } = await this.actions.run({
      confirm: { title: 'Cancelar acesso', message: 'Deseja cancelar o acesso selecionado?', destructive: true },
      loading: 'Cancelando...',
      request: () => this.service.updateAccess(this.condo._id, _id, { status: 'CANCELED' }),
      success: 'Accesso cancelado com sucesso',
      successDuration: 2500,
      failure: ({ message }) => ({ subTitle: 'Não foi possível cancelar o acesso, tente novamente', message }),
    });
    if (done) {
      void this.list.accesses.load();
    }
  }
}
