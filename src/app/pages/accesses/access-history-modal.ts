/*
 * Shows the accesses of one residence in a modal, latest entry first. The search field in the
 * header drives the filter of the same list that the frame below draws, so typing narrows the rows
 * without a new request. Entering the view starts the first load; without a residence it shows an
 * alert and closes the modal instead.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { SearchHeader } from '@app/components/header/search-header';
import { Dialogs } from '@app/core/dialogs';
import { injectPage } from '@app/core/navigation';
import { Residence } from '@app/models/residence';
import dayjs from '@app/util/dayjs';
import { AccessList, person } from './access-list';
import { AccessListFrame } from './access-list-frame';
import { AccessRow } from './access-row';

/** Who came to a unit and left it, as the gate wrote it down. */
@Component({
  selector: 'access-history-modal',
  imports: [AccessListFrame, AccessRow, IonContent, SearchHeader],
  template: `
    <app-search-header title="Acessos de visitantes" [control]="list.filter.control" (closed)="list.filter.takeNow()" />
    <ion-content>
      <access-list-frame
        emptyText="Não há registro de acessos para esta residência no período selecionado."
        [heading]="'Acessos para ' + residence()?.identification"
        [list]="list"
      >
        <ng-template #row let-access>
          <access-row [access]="access">
            <small>Local: {{ access.place || 'Não registrado' }}</small>
          </access-row>
        </ng-template>
      </access-list-frame>
    </ion-content>
  `,
})
export class AccessHistoryModal {
  readonly residence = input<Residence>();
  readonly page = injectPage();

  private readonly dialogs = inject(Dialogs);
  /**
   * The range starts one month back, and its days can go back six months. The residence is read
   * inside the function because an input has no value yet while the fields are being created: read
   * outside, the id would stay undefined.
   */
  protected readonly list = new AccessList({ first: dayjs().subtract(1, 'month'), earliest: dayjs().subtract(6, 'month') }, () => ({
    $populate: ['condoContact', 'user', 'userContact'].map(person),
    $and: [{ residence: this.residence()?._id }],
    $sort: '-inDate -outDate',
  }));

  async ionViewWillEnter(): Promise<void> {
    if (this.residence()) {
      void this.list.accesses.load();
    } else {
      await this.dialogs.alert({ title: 'Ops...', message: 'Residência inválida, tente novamente.', buttons: ['OK'] });
      await this.page.close();
    }
  }
}
