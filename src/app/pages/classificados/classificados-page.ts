/*
 * Runs the list of ads: loading, filtering, opening, writing and removing them. The feed holds the
 * filter and the loaded ads, and its scope decides what a tap on an ad offers. Filter, popover and
 * form open over the page; what they return or call back goes to the feed, which loads again.
 * Removing an ad corrects the loaded list without loading it anew.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Search } from '@app/components/search/search';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Advertise } from '@app/models/advertise';
import { idOf } from '@app/models/entity';
import { isManager } from '@app/models/user';
import { ClassificadoService } from '@app/services/classificado.service';
import { readWhileOpen } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';
import { isSame } from '@app/util/changes';
import { AdFeed, NO_FILTER } from './ad-feed';
import { AdRow } from './ad-row';

/** What people offer each other: in the condo, or in all of them. */
@Component({
  selector: 'classificados-page',
  imports: [AddButton, AdRow, FeedFrame, Group, Header, IonButton, IonContent, IonIcon, Search],
  templateUrl: './classificados-page.html',
  styles: `
    button {
      display: block;
      width: 100%;
      padding: 0;
      background: none;
    }
  `,
})
export class ClassificadosPage {
  private readonly actions = inject(Actions);
  private readonly ads = inject(ClassificadoService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);
  private readonly user = inject(SessionService).user!;
  /**
   * Worked out once, when the page is built.
   */
  private readonly isAdmin = isManager(this.user);
  /**
   * Built here because AdFeed injects its services and needs the injection context of the page.
   */
  protected readonly feed = new AdFeed();

  constructor() {
    void this.feed.list.load();
    // Notifications are handed over just while the filter is the starting one. With a category or
    // another scope set, the ad they tell of might not be in the list, so the function gives an
    // empty list.
    readWhileOpen(() => (isSame(this.feed.filter(), NO_FILTER) ? this.push.advertisesNotifications : []));
  }

  protected async openFilter(): Promise<void> {
    const filter = await this.navigation.openModal('ClassificadosFilterComponent', { filterValues: this.feed.filter() });
    // Leaving the filter page without "Filtrar" gives no filter, and the list stays as it is.
    if (filter) {
      await this.feed.applyFilter(filter);
    }
  }

  protected openPopover(event: Event): void {
    void this.navigation.openPopover('ClassificadosPopoverPage', event, {
      // Both callbacks switch the scope and drop the other conditions, so a search for a category
      // doesn't carry over to the other scope.
      seeMyAds: () => void this.feed.resetFilter('MY_ADS'),
      seeAllAds: () => void this.feed.resetFilter('PUBLIC_ADS'),
      isFilteringMyAds: this.feed.filter().adType === 'MY_ADS',
    });
  }

  protected createAd(): void {
    // An ad is filed under a unit of its author, so somebody without a residence gets an
    // explanation in place of the form.
    if (this.user.hasResidence()) {
      void this.openForm();
    } else {
      const { resident } = this.feed.condo.words;
      const message = `Somente ${resident.plural} com residência podem criar classificados.`;
      void this.dialogs.alert({ title: 'Residência não encontrada', message });
    }
  }

  /** Their authors change ads among their own, the management among all of the condo. */
  protected goToDetail(ad: Advertise): void {
    const { adType } = this.feed.filter();
    const isOwn = idOf(ad.createdBy) === this.user._id;
    // The scope matters as much as the person. An author who finds their own ad under PUBLIC_ADS
    // just sees it, and so does a manager there; under MY_CONDO_ADS a manager gets the menu for
    // the ads of others too.
    if ((adType === 'MY_ADS' && isOwn) || (adType === 'MY_CONDO_ADS' && this.isAdmin)) {
      void this.dialogs.sheet({
        buttons: [
          { text: 'Ver anúncio', icon: 'information-circle-outline', handler: () => this.openAd(ad) },
          { text: 'Editar anúncio', icon: 'create-outline', handler: () => void this.openForm(ad) },
          { text: 'Remover anúncio', icon: 'trash-outline', role: 'destructive', handler: () => void this.deleteAd(ad) },
        ],
      });
    } else {
      this.openAd(ad);
    }
  }

  private openAd(ad: Advertise): void {
    // The scope is read at the moment of opening, so the detail page keeps it even if the filter
    // changes later.
    void this.navigation.push('ClassificadoDetailPage', { ad, isPublicAd: this.feed.isPublic() });
  }

  /**
   * Without an ad the form writes a new one. Closing it without saving returns nothing, and the
   * filter is left alone.
   */
  private async openForm(ad?: Advertise): Promise<void> {
    const saved = await this.navigation.openModal('CreateClassificadoPage', { ad });
    if (saved) {
      // Among the public ones, nobody would find a new ad for the condo alone.
      await this.feed.resetFilter(ad || saved.ad.public ? 'PUBLIC_ADS' : 'MY_CONDO_ADS');
    }
  }

  private async deleteAd({ _id }: Advertise): Promise<void> {
    const outcome = await this.actions.run({
      confirm: { title: 'Remover anúncio', message: 'Deseja remover este anúncio?', destructive: true },
      loading: 'Removendo...',
      // The condo comes from the feed, so the request names the same one whose ads are listed.
      request: () => this.ads.delete(this.feed.condo._id, _id),
      timeout: 1000,
      success: 'Anúncio removido com sucesso',
      successDuration: 3000,
      failure: () => ({ title: '', message: 'Não foi possível remover o anúncio, tente novamente...', button: 'OK' }),
    });
    // A removal that went through takes the row out at once. After an error the list is compared
    // with the service, and an outcome with neither leaves it untouched.
    if (outcome.done) {
      this.feed.list.remove(_id);
    } else if (outcome.error) {
      // On a slow line it may be gone all the same.
      await this.feed.list.catchUp();
    }
  }
}
