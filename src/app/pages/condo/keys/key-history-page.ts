/*
 * Lists the movements of one key for a chosen month, newest first. The month control is the one
 * source of the period: history reads it on each load, and a change of month triggers another
 * load. The first load has to wait for ngOnInit, since it needs the key input. The template hands
 * history itself to app-list and draws the rows from its value.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { DateField } from '@app/components/form/date-field';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { RecordRow } from '@app/components/record-row/record-row';
import { RowIcon } from '@app/components/record-row/row-icon';
import { injectCondo } from '@app/core/condo';
import { Loaded } from '@app/core/loaded';
import { CondoKey } from '@app/models/condo-key';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { KeyService } from '@app/services/key.service';
import dayjs from '@app/util/dayjs';
import { KeyHeading } from './key-heading';

/** Who took a key and brought it back, month by month. */
@Component({
  selector: 'page-key-history',
  imports: [DateField, Group, Header, IonContent, KeyHeading, ListFrame, MomentPipe, RecordRow, RowIcon],
  template: `
    <app-header title="Histórico de chave" />
    <ion-content>
      <div class="page-column">
        <key-heading [key]="key()" />
        <app-date-field label="Mês:" kind="month" [control]="month" />
      </div>
      <app-list
        loadingText="Carregando dados..."
        errorText="Não foi possível buscar o histórico..."
        emptyText="Não existe dados de histórico para o mês selecionado"
        emptyIcon="key-outline"
        [canPull]="false"
        [list]="history"
      >
        <app-group>
          @for (movement of history.value(); track movement._id) {
            @let isReturn = movement.type === 'IN';
            <record-row>
              <row-icon start [name]="isReturn ? 'log-in-outline' : 'log-out-outline'" [class.return]="isReturn" />
              @if (isReturn) {
                <strong><row-icon name="log-in-outline" />: Devolveu</strong>
              } @else if (movement.type === 'OUT') {
                <strong><row-icon name="log-out-outline" />: Retirou</strong>
              }
              <span><row-icon name="person-outline" />: {{ movement.person }}</span>
              <span><row-icon name="home-outline" />: {{ movement.residence || ' - ' }}</span>
              <span><row-icon name="calendar-outline" />: {{ movement.createdAt | moment: 'DD/MM/YY - HH:mm' }}</span>
              <span><row-icon name="information-circle-outline" />: {{ movement.obs || ' - ' }}</span>
            </record-row>
          }
        </app-group>
      </app-list>
    </ion-content>
  `,
  styles: `
    row-icon[start] {
      color: var(--ion-color-danger);
      font-size: 1.75rem;
    }
    row-icon.return {
      color: var(--ion-color-secondary);
    }
  `,
})
export class KeyHistoryPage implements OnInit {
  readonly key = input.required<CondoKey>();

  private readonly condo = injectCondo();
  private readonly keyService = inject(KeyService);

  /**
   * Holds the month as text such as '2024-02' and starts with the current one, so the first load
   * has a period before anything is chosen.
   */
  protected readonly month = new FormControl(dayjs().format('YYYY-MM'), { nonNullable: true });
  protected readonly history = new Loaded(() => {
    // '2024-02' is read as a day in February, from which startOf and endOf give 1 February at
    // 00:00:00.000 and 29 February at 23:59:59.999. Both ends count, so neighbouring months share
    // no movement.
    const month = dayjs(this.month.value);
    return this.keyService.getKeyHistory(this.condo._id, this.key()._id, {
      $and: [{ createdAt: { $gte: month.startOf('month').toDate(), $lte: month.endOf('month').toDate() } }],
      $sort: '-createdAt',
    });
  }, 0);

  constructor() {
    // A control doesn't emit its initial value, so this covers just the later changes. The
    // subscription ends with the page; takeUntilDestroyed() learns of that through the injection
    // context of the constructor.
    this.month.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => void this.history.load());
  }

  ngOnInit(): void {
    // A required input throws when it is read before it is set, so this call can't move to the
    // constructor.
    void this.history.load();
  }
}
