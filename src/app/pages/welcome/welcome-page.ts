/*
 * Leads a newcomer through slides by button or by swipe, then on to the login page. A finger sets
 * touchedAt, its movement updates pulled, and letting go either changes the slide or lets it fall
 * back. Every change of slide goes through slideTo, which keeps the index in range. Both ways out
 * go through leave, which stores that the first visit is over before it changes the page.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';

/** Pixels after which a pull counts as a change of slide. */
const SWIPE = 50;

@Component({
  selector: 'page-welcome',
  imports: [IonButton, IonCard, IonContent, IonIcon, IonItem, IonLabel, NgTemplateOutlet],
  templateUrl: './welcome-page.html',
  styleUrl: './welcome-page.scss',
})
export class WelcomePage {
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  /**
   * The clientX where the finger went down; pull measures from here, so touch must come first.
   */
  private touchedAt = 0;

  protected readonly features = [
    {
      icon: 'megaphone-outline',
      title: 'Comunicação 24 horas',
      text: 'Comunique-se com o síndico ou a portaria a qualquer hora e de qualquer lugar.',
    },
    {
      icon: 'clipboard-outline',
      title: 'Ocorrências',
      text: 'Crie e visualize ocorrências, saiba tudo que acontece em seu condomínio.',
    },
    { icon: 'mail-outline', title: 'Encomendas', text: 'Seja notificado em qualquer lugar quando suas encomendas chegarem.' },
    { icon: 'list-outline', title: 'Reservas', text: 'Reserve seu espaço com apenas alguns cliques.' },
    {
      icon: 'checkbox-outline',
      title: 'Enquetes',
      text: 'Participe de enquetes e veja a opinião de todos sobre um assunto.',
    },
  ];
  /** The greeting comes before the features, the choice after them. */
  protected readonly slides = Array.from({ length: this.features.length + 2 }, (_, index) => index);

  /**
   * Runs from 0 to 6: five features, with one slide before and one after them.
   */
  protected readonly current = signal(0);
  /** Pixels by which a finger holds the slides away from their place. */
  protected readonly pulled = signal(0);
  protected readonly isLast = computed(() => this.current() === this.slides.length - 1);

  protected next(): void {
    this.slideTo(this.current() + 1);
  }

  protected slideToLast(): void {
    this.slideTo(this.slides.length - 1);
  }

  protected touch({ touches }: TouchEvent): void {
    this.touchedAt = touches[0].clientX;
  }

  /**
   * Negative to the left: a finger that went down at 200 and is now at 140 gives -60.
   */
  protected pull({ touches }: TouchEvent): void {
    this.pulled.set(touches[0].clientX - this.touchedAt);
  }

  /**
   * Takes no event, because the touches of a lifted finger are gone from the list; the last value
   * of pulled serves instead. A pull of -60 exceeds 50 and moves from slide 2 to 2 - (-1) = 3,
   * while one of exactly 50 changes nothing.
   */
  protected release(): void {
    const pulled = this.pulled();
    // Reset in either case, so that the slides return to their place even after a short pull.
    this.pulled.set(0);
    if (Math.abs(pulled) > SWIPE) {
      this.slideTo(this.current() - Math.sign(pulled));
    }
  }

  protected skip(): Promise<void> {
    return this.leave(false);
  }

  protected goToSignup(): Promise<void> {
    return this.leave(true);
  }

  private async leave(signup: boolean): Promise<void> {
    this.session.saveLocalNotFirstAccess(true);
    // Who closes the app at the sight of the next page has seen this one.
    await this.session.settled();
    // The flag tells the login page which of the two ways out was taken.
    await this.navigation.setRoot('LoginPage', { signup });
  }

  /**
   * Clamps at both ends, so callers need no check: -1 becomes 0, and 7 becomes 6 with seven
   * slides.
   */
  private slideTo(index: number): void {
    this.current.set(Math.min(Math.max(index, 0), this.slides.length - 1));
  }
}
