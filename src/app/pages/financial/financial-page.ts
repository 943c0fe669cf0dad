/*
 * Lists the financial pages as entries, and a tap hands the entry's page name to the navigation.
 * The entries are worked out once, when the page is created, from the condo's wording and the
 * user's role.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { injectCondo } from '@app/core/condo';
import { Navigation } from '@app/core/navigation';
import { PageName } from '@app/core/page-table';
import { SessionService } from '@app/core/session.service';
import { isManager } from '@app/models/user';

/** The way to everything about the condo's money. */
@Component({
  selector: 'page-financial',
  imports: [Group, Header, IonContent, IonIcon, IonItem, IonLabel],
  template: `
    <app-header title="Financeiro" />
    <ion-content>
      <app-group>
        @for (entry of entries; track entry.page) {
          <ion-item button detail (click)="open(entry.page)">
            <ion-icon slot="start" aria-hidden="true" [name]="entry.icon" />
            <ion-label>{{ entry.name }}</ion-label>
          </ion-item>
        }
      </app-group>
    </ion-content>
  `,
})
export class FinancialPage {
  private readonly navigation = inject(Navigation);

  /**
   * The names also serve as tracking keys in the template, so each page may stand here only once.
   * The inject calls work because field initialisers run in the injection context; they can't move
   * into a method such as open().
   */
  private readonly pages: { page: PageName; name: string; icon: string; isHidden?: boolean }[] = [
    { page: 'CheckingAccountsPage', name: `Contas do(a) ${injectCondo().words.condo.singular}`, icon: 'cash-outline' },
    { page: 'FinanceTransactionsPage', name: 'Transações', icon: 'swap-horizontal-outline' },
    { page: 'FinanceSummaryPage', name: 'Resumo financeiro', icon: 'newspaper-outline' },
    { page: 'FinanceReportsPage', name: 'Relatórios', icon: 'stats-chart-outline' },
    { page: 'SuppliersPage', name: 'Fornecedores', icon: 'people-outline', isHidden: !isManager(inject(SessionService).user) },
  ];
  /**
   * Must stay below pages, as fields are initialised from top to bottom. An entry without isHidden
   * is shown; only the suppliers depend on the role.
   */
  protected readonly entries = this.pages.filter(({ isHidden }) => !isHidden);

  protected open(page: PageName): void {
    void this.navigation.pushByName(page);
  }
}
