/*
 * Lists the access events of one unit, ten to a page and newest first. Entering the view decides
 * what happens: with a unit, the paged list starts loading; without one, an alert is shown and the
 * modal closes. Each page that arrives is turned into display rows before the list keeps it, and
 * the template reads rows and status from that list.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { RecordRow } from '@app/components/record-row/record-row';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { injectPage } from '@app/core/navigation';
import { PagedList } from '@app/core/paged-list';
import { HardwareEventRow, rowOf } from '@app/models/hardware-event';
import { Residence } from '@app/models/residence';
import { ResidenceService } from '@app/services/residence.service';

/** When the doors and gates of the condo opened for the people of a unit. */
@Component({
  selector: 'hardware-events-history-modal',
  imports: [Group, Header, IonContent, ListFrame, RecordRow],
  template: `
    <app-header title="Acessos de moradores" />
    <ion-content>
      @let heading = 'Acessos para ' + residence()?.identification;
      @if (events.status.isSuccess() && !events.items().length) {
        <app-group [heading]="heading" />
      }
      <app-list
        loadingText="Carregando dados"
        errorText="Não foi possível obter os dados de acesso de moradores, clique no botão abaixo para tentar novamente."
        refreshErrorText="Erro ao carregar os acessos"
        nextErrorText="Erro"
        emptyText="Não há registro de acessos de moradores para esta residência no período selecionado."
        more="mais acessos"
        [list]="events"
      >
        <app-group [heading]="heading">
          @for (event of events.items(); track event._id) {
            <record-row [picture]="event.picture">
              <strong>{{ event.fullName }}</strong>
              <small>{{ event.eventName }}</small>
              <small>Veículo: {{ event.vehicle }}</small>
              <small>Serial: {{ event.serial }}</small>
              <small>Tipo de dispositivo: {{ event.deviceType }}</small>
              <small>Local: {{ event.local }}</small>
              <small>Data: {{ event.registeredAt }}</small>
            </record-row>
          }
        </app-group>
      </app-list>
    </ion-content>
  `,
})
export class HardwareEventsHistoryModal {
  /**
   * Optional, as the modal may be opened without a unit. ionViewWillEnter() handles that case
   * before the first load.
   */
  readonly residence = input<Residence>();
  readonly page = injectPage();

  private readonly condo = injectCondo();
  private readonly dialogs = inject(Dialogs);
  private readonly residenceService = inject(ResidenceService);

  /**
   * The function runs per page, not on construction, when the inputs aren't bound yet. The ! on
   * residence() relies on ionViewWillEnter() loading only when there is a unit. Events become rows
   * through rowOf, while count passes through unchanged, since it comes from the service and not
   * from the length of the page.
   */
  protected readonly events = new PagedList<HardwareEventRow>(
    ({ page, limit }) =>
      this.residenceService
        .getHardwareEvents(this.condo._id, this.residence()!._id, { $page: page, $limit: limit, $sort: '-createdAt' })
        .pipe(map(({ count, items }) => ({ count, items: items.map(rowOf) }))),
    { limit: 10 },
  );

  /**
   * Ionic calls this before the view is shown, when the unit has been bound. The load isn't
   * awaited, because the list shows its own progress and errors.
   */
  async ionViewWillEnter(): Promise<void> {
    if (this.residence()) {
      void this.events.load();
    } else {
      await this.dialogs.alert({ title: 'Ops...', message: 'Residência inválida, tente novamente.', buttons: ['OK'] });
      // Comes after the awaited alert, so that the modal isn't closed before that call has
      // finished.
      await this.page.close();
    }
  }
}
