/*
 * Shows one partner and connects the page to the phone's ways of reaching it: browser, dialler,
 * mail and sharing. Contact data may arrive masked; revealData then fetches the clear value and
 * writes it into the partner record itself, so whoever holds the same record has it too.
 */
import { Component, inject, input } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { RecordRow } from '@app/components/record-row/record-row';
import { PlainText } from '@app/components/rich-text/plain-text';
import { clearValueOf } from '@app/core/clear-values';
import { SessionService } from '@app/core/session.service';
import { Sharing } from '@app/core/sharing';
import { openOutside } from '@app/device/browser';
import { dial } from '@app/device/dialler';
import { writeMail } from '@app/device/mail';
import { Partner } from '@app/models/partner';
import { PhonePipe } from '@app/pipes/phone.pipe';
import { PartnerService } from '@app/services/partner.service';
import { isMasked } from '@app/util/masked';

/** One partner, and the ways to reach it. */
@Component({
  selector: 'partner-details-page',
  imports: [Group, Header, IonBadge, IonButton, IonContent, IonIcon, PhonePipe, PlainText, RecordRow],
  templateUrl: './partner-details-page.html',
  styleUrl: './partner-details-page.scss',
})
export class PartnerDetailsPage {
  /** The list's own record: what is revealed here stays so there. */
  readonly partner = input.required<Partner>();

  private readonly partnerService = inject(PartnerService);
  private readonly sharing = inject(Sharing);
  private readonly session = inject(SessionService);

  /**
   * A template reaches only members of its class, so these imported functions are handed on as
   * fields.
   */
  protected readonly isMasked = isMasked;
  protected readonly openSite = openOutside;
  protected readonly mailTo = writeMail;
  protected readonly callPartnerNumber = dial;

  /**
   * Asks for the one field alone. If no clear value comes back, the field keeps what it had, so a
   * masked number stays on view and isn't emptied.
   */
  protected async revealData(field: 'emails' | 'phones', partner: Partner): Promise<void> {
    const request = this.partnerService.getPartnerUnmaskedField({ $select: field, $and: [] }, partner._id, field);
    partner[field] = (await clearValueOf(request)) ?? partner[field];
  }

  /**
   * Needs somebody signed in, as the greeting carries their full name.
   */
  protected shareMessage(): Promise<void> {
    const text = `Olá, meu nome é ${this.session.user!.fullName}, vamos bater um papo?`;
    return this.sharing.send({ text });
  }
}
