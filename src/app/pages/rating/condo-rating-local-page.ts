/*
 * Keeps a paged list of the condo's places that can be rated and opens the modals that add,
 * change, rate or detail them. Adding, editing and removing adjust the loaded list directly with
 * what the modal or the request yields. Rating refreshes the list instead, because its result does
 * not bring an updated place. Requests and modals thus come first, and the list changes after they
 * have finished.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { PagedList } from '@app/core/paged-list';
import { SessionService } from '@app/core/session.service';
import { CondoRatingLocal } from '@app/models/condo-rating';
import { isManager } from '@app/models/user';
import { CondoRatingLocalService } from '@app/services/condo-rating-local.service';
import { CondoRatingLocalCard } from './condo-rating-local-card';

/** The places of the condo that everybody may rate. The managers choose them, and read who thinks what. */
@Component({
  selector: 'condo-rating-local',
  imports: [CondoRatingLocalCard, Header, IonButton, IonContent, IonIcon, ListFrame],
  templateUrl: './condo-rating-local-page.html',
  styleUrl: './condo-rating-local-page.scss',
})
export class CondoRatingLocalPage {
  private readonly actions = inject(Actions);
  private readonly condo = injectCondo();
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly ratingService = inject(CondoRatingLocalService);
  protected readonly isManager = isManager(inject(SessionService).user);

  /**
   * Newest first, which is why create can put its new place at the head without asking the service
   * for the order.
   */
  protected readonly places = new PagedList<CondoRatingLocal>(
    ({ page, limit }) => this.ratingService.get(this.condo._id, { $limit: limit, $page: page, $sort: '-createdAt' }),
    { limit: 5 },
  );

  constructor() {
    // The loader needs the condo and the service but no input, so it can run in the constructor
    // already.
    void this.places.load();
    follow(this.places, 'RATINGS-CHANGED');
  }

  protected async create(): Promise<void> {
    const created = await this.navigation.openModal('ModalCreateCondoRatingLocal');
    // Closing the modal without saving yields nothing, and the list stays as it was.
    if (created) {
      this.places.addFirst(created.condoRatingLocal);
    }
  }

  protected async onRateClick(condoRatingLocal: CondoRatingLocal): Promise<void> {
    await this.navigation.openModal('ModalRateCondoRating', { condoRatingLocal });
    // The mean and the count are not worked out here, so they are fetched again. This happens even
    // when the modal was dismissed, since its result is not looked at.
    await this.places.refresh();
  }

  protected ratingDetails(condoRatingLocal: CondoRatingLocal): void {
    void this.navigation.openModal('CondoRatingDetails', { condoRatingLocal });
  }

  protected onPress(place: CondoRatingLocal): void {
    // The handlers discard their promises with void, so the sheet does not wait for the modal or
    // the removal they start.
    void this.dialogs.sheet({
      buttons: [
        { text: 'Editar local de avaliação', icon: 'create-outline', handler: () => void this.update(place) },
        { text: 'Remover local de avaliação', icon: 'trash-outline', role: 'destructive', handler: () => void this.onDeleted(place) },
      ],
      cancel: 'Cancelar',
    });
  }

  private async update(condoRatingLocal: CondoRatingLocal): Promise<void> {
    const edited = await this.navigation.openModal('ModalCreateCondoRatingLocal', { condoRatingLocal });
    if (edited) {
      // The edited place keeps the _id it had, since the modal copies the old place and lays the
      // new values over it.
      this.places.replace(edited.condoRatingLocal);
    }
  }

  private async onDeleted({ _id }: CondoRatingLocal): Promise<void> {
    // Asks for confirmation before the request, as removal cannot be taken back from this page.
    const { done } = await this.actions.run({
      confirm: { title: 'Remover local de avaliação', message: 'Deseja remover este local?', destructive: true },
      loading: 'Removendo...',
      request: () => this.ratingService.delete(this.condo._id, _id),
      success: 'Local excluído com sucesso!',
      failure: () => ({ message: 'Não foi possível remover este local, verifique sua conexão e tente novamente.', button: 'OK' }),
    });
    // The place leaves the list only once the run is done, so a failed removal keeps it on screen.
    if (done) {
      this.places.remove(_id);
    }
  }
}
