/*
 * Lists the partners and opens the details of the one that is tapped. The constructor starts the
 * load, and the Loaded object carries the result to the list frame, which has its own texts for
 * loading, failure and an empty list. Pulling to refresh is switched off, so the page itself asks
 * for the data just once, when it is created.
 */
import { Component, inject } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { RecordRow } from '@app/components/record-row/record-row';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { Partner } from '@app/models/partner';
import { PartnerService } from '@app/services/partner.service';

/** The businesses that are recommended to the people of the condos. */
@Component({
  selector: 'partner-page',
  imports: [Group, Header, IonBadge, IonContent, ListFrame, RecordRow],
  template: `
    <app-header title="Parceiros" />
    <ion-content>
      <app-list
        loadingText="Carregando dados..."
        errorText="Não foi possível buscar os dados..."
        emptyIcon="people-outline"
        emptyText="Nenhum parceiro cadastrado."
        [canPull]="false"
        [list]="partners"
      >
        <app-group>
          @for (partner of partners.value(); track partner._id) {
            <record-row [canOpen]="true" (open)="openPartner(partner)">
              <img start alt="" width="56" height="56" [src]="partner.logo" />
              <strong>{{ partner.name }}</strong>
              <span>
                @for (tag of partner.tags; track $index) {
                  <ion-badge color="light">{{ tag }}</ion-badge>
                }
              </span>
            </record-row>
          }
        </app-group>
      </app-list>
    </ion-content>
  `,
  styles: `
    img {
      border-radius: var(--app-radius-small);
    }
    ion-badge {
      margin: 2px 2px 0 0;
    }
  `,
})
export class PartnerPage {
  private readonly navigation = inject(Navigation);
  private readonly partnerService = inject(PartnerService);
  /**
   * The request sits in a function, so nothing is fetched until load is called. Of the answer just
   * the items are kept, and the rows appear in the order in which they come.
   */
  protected readonly partners = new Loaded(
    () => this.partnerService.getPartners({ $sort: 'order name' }).pipe(map(({ items }) => items)),
    0,
  );

  constructor() {
    void this.partners.load();
  }

  /**
   * Passes on the list's own record, not a copy, under the name of the input that the details page
   * requires. Contact data revealed there is therefore still clear when the same partner is opened
   * again from this list.
   */
  protected openPartner(partner: Partner): void {
    void this.navigation.push('PartnerDetailsPage', { partner });
  }
}
