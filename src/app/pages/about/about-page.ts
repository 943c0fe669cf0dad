/*
 * Backs the about page: it hands the template its texts, support address and year, and opens the
 * FAQ through the app's navigation but the terms and the store through device helpers. The version
 * arrives later, from a promise started in the constructor.
 */
import { Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { RecordRow } from '@app/components/record-row/record-row';
import { Navigation } from '@app/core/navigation';
import { appVersion, openStore } from '@app/device/app-info';
import { openOutside } from '@app/device/browser';
import { aboutPage } from '../../../assets/i18n/pt.json';
import { OutsideServices } from '../../../settings';

/** The way to the manual, the terms and the support, and which version of the app this is. */
@Component({
  selector: 'about-page',
  imports: [Group, Header, IonContent, RecordRow],
  templateUrl: './about-page.html',
  styleUrl: './about-page.scss',
})
export class AboutPage {
  private readonly navigation = inject(Navigation);

  protected readonly texts = aboutPage;
  protected readonly supportEmail = OutsideServices.supportEmail;
  protected readonly year = new Date().getFullYear();
  /**
   * Stays empty until appVersion() resolves, and also when it rejects, since the failure only logs
   * a warning.
   */
  protected readonly version = signal('');
  protected readonly rateUs = openStore;

  constructor() {
    appVersion().then(
      (version) => this.version.set(version),
      (failure) => console.warn('The phone tells no version', failure),
    );
  }

  protected showFaqPage(): void {
    void this.navigation.push('FaqPage');
  }

  protected showTermsAndConditions(): void {
    openOutside(OutsideServices.termsUrl);
  }
}
