import { Component, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { textControl } from '@app/components/form/text-control';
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
    <app-search-header title="Acessos de visitantes" [control]="searchControl" (search)="search()" (closed)="search()" />
    <ion-content>
      <access-list-frame
        emptyText="Não há registro de acessos para esta residência no período selecionado."
        [heading]="'Acessos para ' + residence()?.identification"
        [list]="list"
        [isFiltering]="searching()"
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
  protected readonly list = new AccessList({ first: dayjs().subtract(1, 'month'), earliest: dayjs().subtract(6, 'month') }, () => ({
    $populate: ['condoContact', 'user', 'userContact'].map(person),
    $and: [{ residence: this.residence()?._id }],
    $sort: '-inDate -outDate',
  }));
  protected readonly searchControl = textControl();
  /** From a letter until the list is filtered by its text. */
  protected readonly searching = signal(false);

  constructor() {
    this.searchControl.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.searching.set(true));
  }

  async ionViewWillEnter(): Promise<void> {
    if (this.residence()) {
      void this.list.accesses.load();
    } else {
      await this.dialogs.alert({ title: 'Ops...', message: 'Residência inválida, tente novamente.', buttons: ['OK'] });
      await this.page.close();
    }
  }

  protected search(): void {
    this.list.term.set(this.searchControl.value);
    this.searching.set(false);
  }
}
