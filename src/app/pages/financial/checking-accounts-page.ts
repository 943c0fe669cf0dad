/*
 * Shows the accounts of the condo with their balances, and lets them be added, changed and
 * removed. The accounts are loaded on entering the page, and an effect inside injectBalances asks
 * for the balances once accounts have arrived. Editing happens on a separate form page and
 * deleting goes through a confirmation; both end in a refresh of the accounts, which in turn
 * renews the balances. No method here touches the balances directly.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { Amount } from '@app/components/amount/amount';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { RecordRow } from '@app/components/record-row/record-row';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { CheckingAccount } from '@app/models/checking-account';
import { isManager } from '@app/models/user';
import { CheckingAccountService } from '@app/services/checking-account.service';
import { injectAccounts, injectBalances } from './accounts';

/** Where the condo keeps its money, and how much it is. The management adds, changes and removes accounts. */
@Component({
  selector: 'checking-accounts',
  imports: [AddButton, Amount, Group, Header, IonButton, IonContent, IonIcon, ListFrame, RecordRow],
  templateUrl: './checking-accounts-page.html',
  styles: `
    p {
      display: flex;
      align-items: center;
      flex-direction: column;
      gap: var(--app-space-2);
      margin: var(--app-space-4);
      color: var(--app-error);
      text-align: center;
    }
  `,
})
export class CheckingAccountsPage {
  private readonly actions = inject(Actions);
  private readonly checkingAccountService = inject(CheckingAccountService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  protected readonly condo = injectCondo();
  /**
   * A plain value worked out when the page is created, not a signal, so it doesn't follow a later
   * change of the user.
   */
  protected readonly isManager = isManager(inject(SessionService).user);

  protected readonly accounts = injectAccounts();
  /**
   * Must stay below accounts: fields are set in order, and this one needs the finished object.
   * Both calls use inject, so they belong in field initialisers and not in a later method.
   */
  protected readonly balances = injectBalances(this.accounts);

  /**
   * Ionic calls this on each entry, also when coming back from the form. With three accounts
   * already there nothing is sent; after an error or with an empty list the request is made again.
   * A download under way is left to finish.
   */
  ionViewWillEnter(): void {
    const { status } = this.accounts;
    if (!status.isDownloading() && (status.isError() || !this.accounts.items().length)) {
      void this.accounts.load();
    }
  }

  protected showAccountActions(account: CheckingAccount): void {
    void this.dialogs.sheet({
      buttons: [
        { text: 'Editar', icon: 'create-outline', handler: () => void this.editAccount(account) },
        { text: 'Excluir', icon: 'trash-outline', role: 'destructive', handler: () => void this.deleteAccount(account) },
      ],
      cancel: 'Cancelar',
    });
  }

  /** Without an account, a new one. */
  protected async editAccount(checkingAccount?: CheckingAccount): Promise<void> {
    // The form closes with true after saving. Leaving it otherwise gives no true result, so the
    // list isn't fetched for nothing.
    if (await this.navigation.ask('CreateCheckingAccountPage', { checkingAccount })) {
      await this.accounts.refresh();
    }
  }

  private async deleteAccount({ id, name }: CheckingAccount): Promise<void> {
    const { done } = await this.actions.run({
      confirm: {
        title: `Excluir conta ${name}`,
        message:
          'Deseja realmente remover esta conta?\nO saldo dela deixa de contar no resumo. As transações continuam na lista e nos relatórios.',
        destructive: true,
      },
      loading: '',
      // Handed over as a function, so nothing is sent while these options are being put together.
      request: () => this.checkingAccountService.deleteCheckingAccount(this.condo._id, id),
      success: 'Conta removida com sucesso',
      successDuration: 2500,
      failure: { message: 'Não foi possível apagar esta conta, tente novamente' },
    });
    // Without this check, an attempt that wasn't completed would also fetch the list again.
    if (done) {
      await this.accounts.refresh();
    }
  }
}
