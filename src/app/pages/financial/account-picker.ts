/*
 * Lets a page choose an account through a select that stays hidden. The page calls open, which
 * fetches the accounts if they haven't arrived, explains a failure or an already loaded empty list
 * in an alert, and otherwise opens the select. The choice comes back through choose into the
 * account model, which the page can bind to.
 */
import { ChangeDetectorRef, Component, inject, input, model, viewChild } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { CheckingAccount } from '@app/models/checking-account';
import { withoutAccounts } from './accounts';

/** Chooses one of the condo's accounts, or all. It can't be seen: a button of the page opens it. */
@Component({
  selector: 'account-picker',
  host: { hidden: '' },
  imports: [IonSelect, IonSelectOption],
  template: `
    <ion-select
      interface="alert"
      okText="Selecionar"
      cancelText="Cancelar"
      aria-label="Conta"
      [interfaceOptions]="{ header: 'Selecionar conta' }"
      [value]="account()?.id ?? ''"
      (ionChange)="choose($event.detail.value)"
    >
      <ion-select-option value="">Todas as contas</ion-select-option>
      @for (account of accounts().value(); track account.id) {
        <ion-select-option [value]="account.id">{{ account.name }}</ion-select-option>
      }
    </ion-select>
  `,
})
export class AccountPicker {
  readonly accounts = input.required<Loaded<CheckingAccount[]>>();
  /** The chosen account, or nothing for all accounts. */
  readonly account = model<CheckingAccount>();

  private readonly condo = injectCondo();
  private readonly dialogs = inject(Dialogs);
  private readonly select = viewChild.required(IonSelect);
  private readonly view = inject(ChangeDetectorRef);

  async open(): Promise<void> {
    // Read once, so the load, the checks and the status below concern the same object even if the
    // input changes during a wait.
    const accounts = this.accounts();
    if (!accounts.status.isSuccess()) {
      const loading = this.dialogs.loading('');
      await accounts.load();
      await loading.dismiss();
    } else if (!accounts.items().length) {
      await this.dialogs.alert(withoutAccounts(this.condo));
      return;
    }
    // The status is asked again because the load above may have changed it.
    if (accounts.status.isError()) {
      await this.dialogs.alert({
        title: 'Contas não encontradas',
        message: `Não foi possível obter as contas do seu(sua) ${this.condo.words.condo.singular}, tente novamente`,
      });
      return;
    }
    // The list is made of the choices that are drawn by then.
    this.view.detectChanges();
    await this.select().open();
  }

  /**
   * The option for all accounts matches no account's id, so find gives undefined and the model is
   * cleared. The template does the reverse and selects that option when no account is set.
   */
  protected choose(id: string): void {
    this.account.set(
      this.accounts()
        .value()
        ?.find((account) => account.id === id),
    );
  }
}
