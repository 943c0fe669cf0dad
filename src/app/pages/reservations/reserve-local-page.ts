/*
 * Shows the areas of the condo that can be booked, with their prices, and leads from one of them
 * to the booking form. The list is loaded as soon as the page is created and follows the event for
 * changed areas. The query already depends on who is signed in, and the same distinction returns
 * when an area is chosen: a resident without a residence gets an explanation instead of the form.
 * A completed booking closes this page as well.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Header } from '@app/components/header/header';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { ListFrame } from '@app/components/list/list-frame';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Loaded } from '@app/core/loaded';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { HeldOrientation } from '@app/directives/held-orientation.directive';
import { ReservationLocal } from '@app/models/reservation-local';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { ReservationService } from '@app/services/reservation.service';
import { FILE_OR_VIDEO } from '@app/util/selections';
import { LocalCard } from './local-card';

/** Where a booking begins: the areas that the person may book. */
@Component({
  selector: 'reserve-local-page',
  hostDirectives: [HeldOrientation],
  imports: [CurrencyPipe, Header, IonButton, IonContent, ListFrame, LocalCard, StatusChip],
  template: `
    <app-header title="Selecione o local" />
    <ion-content>
      <app-list
        loadingText="Carregando dados"
        errorText="Não foi possível buscar os espaços para reserva."
        emptyIcon="location-outline"
        [emptyText]="'Parece que seu(sua) ' + condo.words.condo.singular + ' ainda não possui nenhum local cadastrado para reserva.'"
        [list]="locals"
      >
        <div class="cards">
          @for (local of locals.value(); track local._id) {
            <local-card [local]="local" [canOpenPictures]="true">
              <p>Valor: {{ local.value | currencyPipe }}</p>
              @if (local.isAvailable()) {
                <ion-button expand="block" (click)="openModal(local)">Reservar</ion-button>
              } @else if (local.isDisabled()) {
                <h3><status-chip style="--status: var(--app-status-red)">Indisponível</status-chip></h3>
              }
            </local-card>
          }
        </div>
      </app-list>
    </ion-content>
  `,
  styleUrl: './locals.scss',
})
export class ReserveLocalPage {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly reservationService = inject(ReservationService);
  readonly page = injectPage<boolean>();
  protected readonly condo = injectCondo();
  private readonly user = inject(SessionService).user!;

  protected readonly locals = new Loaded(() => {
    // For people with `isUser()`, the condition on `params.residentCanReserve` narrows the list to
    // areas open to residents; for others the spread of `false` adds nothing, and they see those
    // areas too.
    const query = {
      $select: 'pictures name deleted status value',
      $populate: [{ path: 'pictures', select: FILE_OR_VIDEO }],
      $sort: 'name',
      deleted: 'false',
      ...(this.user.isUser() && { 'params.residentCanReserve': 'true' }),
    };
    return this.reservationService.getCondoReservationLocals(this.condo._id, query);
  }, 0);

  constructor() {
    // Subscribed before the first load starts, so that a change reported during that load isn't
    // missed.
    follow(this.locals, 'RESERVATION-LOCALS-CHANGED');
    void this.locals.load();
  }

  ionViewDidEnter(): void {
    // Fetched once the list is in view, ahead of the tap on an area.
    this.navigation.preload('CreateReservationPage');
  }

  protected async openModal({ _id }: ReservationLocal): Promise<void> {
    // Checked before the form opens. It concerns only those with `isUser()`; others may go on
    // without a residence.
    if (this.user.isUser() && !this.user.getResidences().length) {
      await this.dialogs.alert({
        title: 'Residência não encontrada',
        message: `Somente ${this.condo.words.resident.plural} com residência podem efetuar reservas. Acesse o menu e clique em Minha Residência para selecionar uma.`,
      });
    } else if (await this.navigation.openModal('CreateReservationPage', { local: _id })) {
      // Reached only if the form closes with a truthy result. The opener of this page then gets
      // `true`; when the form is dismissed, the page stays open and another area can be chosen.
      await this.page.close(true);
    }
  }
}
