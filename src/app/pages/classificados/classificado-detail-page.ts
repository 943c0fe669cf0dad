/*
 * Shows the ad it is given and offers ways to answer it: calling its number or sharing a
 * ready-made message. Author and unit are derived from the ad, so they follow when the input
 * changes. The page requests nothing itself; it works with the record the list hands over.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { Fact } from '@app/components/facts/fact';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Carousel } from '@app/components/media/carousel';
import { SessionService } from '@app/core/session.service';
import { Sharing } from '@app/core/sharing';
import { dial } from '@app/device/dialler';
import { FaceDirective } from '@app/directives/face.directive';
import { Advertise, CATEGORIES_LABEL } from '@app/models/advertise';
import { recordOf } from '@app/models/entity';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { PhonePipe } from '@app/pipes/phone.pipe';

/** What somebody offers, and the ways to reach them. It stays to be read when it has been sold meanwhile. */
@Component({
  selector: 'classificado-detail-page',
  imports: [
    Carousel,
    CurrencyPipe,
    CustomLabelsPipe,
    Fact,
    FaceDirective,
    Group,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    MomentPipe,
    PhonePipe,
  ],
  templateUrl: './classificado-detail-page.html',
  styleUrl: './classificado-detail-page.scss',
})
export class ClassificadoDetailPage {
  /**
   * Required, so whoever opens the page must pass the ad itself; an id would not do.
   */
  readonly ad = input.required<Advertise>();
  /** Whether the ad was found among the public ones, which don't tell where their author lives. */
  readonly isPublicAd = input(false);

  private readonly sharing = inject(Sharing);
  private readonly user = inject(SessionService).user!;

  protected readonly categories = CATEGORIES_LABEL;
  /**
   * The author may be a bare id or a whole record, so the template goes through recordOf instead
   * of reading fields of createdBy directly.
   */
  protected readonly author = computed(() => recordOf(this.ad().createdBy));
  protected readonly residence = computed(() => recordOf(this.ad().residence));
  /**
   * The imported function is held as a field so that the template can call it.
   */
  protected readonly callAdNumber = dial;

  /**
   * The message speaks for the reader, so the name in it is that of the signed-in user and not of
   * the author. For an ad titled "Bicicleta" it ends in "tenho interesse no item Bicicleta."
   */
  protected shareMessage(): Promise<void> {
    const text = `Olá, meu nome é ${this.user.fullName}, tenho interesse no item ${this.ad().title}.`;
    return this.sharing.send({ text });
  }
}
