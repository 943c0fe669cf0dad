import { Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { IonButton, IonCard, IonContent, IonIcon, IonItem, IonLabel } from '@ionic/angular';
import { Navigation } from '../../services/navigation';
import { SessionService } from '../../services/session.service';

@Component({
  selector: 'page-welcome',
  imports: [IonButton, IonCard, IonContent, IonIcon, IonItem, IonLabel],
  templateUrl: './welcome-page.html',
  styleUrl: './welcome-page.scss',
})
export class WelcomePage {
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  private readonly slider = viewChild.required<unknown, ElementRef<HTMLElement>>('slider', { read: ElementRef });

  protected readonly features = [
    {
      icon: 'megaphone',
      title: 'Comunicação 24 horas',
      text: 'Comunique-se com o síndico ou a portaria a qualquer hora e de qualquer lugar.',
    },
    {
      icon: 'clipboard',
      title: 'Ocorrências',
      text: 'Crie e visualize ocorrências, saiba tudo que acontece em seu condomínio.',
    },
    { icon: 'mail', title: 'Encomendas', text: 'Seja notificado em qualquer lugar quando suas encomendas chegarem.' },
    { icon: 'list', title: 'Reservas', text: 'Reserve seu espaço com apenas alguns cliques.' },
    {
      icon: 'checkbox-outline',
      title: 'Enquetes',
      text: 'Participe de enquetes e veja a opinião de todos sobre um assunto.',
    },
  ];
  /** The greeting comes before the features, the choice after them. */
  protected readonly slides = Array.from({ length: this.features.length + 2 }, (_, index) => index);

  protected readonly current = signal(0);
  protected readonly isLast = computed(() => this.current() === this.slides.length - 1);

  protected onSlideChanged(): void {
    this.current.set(Math.round(this.position()));
  }

  protected next(): void {
    // Rounded up, so that a tap while the slides still move goes on from where they are heading.
    this.slideTo(Math.ceil(this.position() - 0.01) + 1);
  }

  protected slideToLast(): void {
    this.slideTo(this.slides.length - 1);
  }

  protected skip(): void {
    this.session.saveLocalNotFirstAccess(true);
    void this.navigation.setRoot('LoginPage');
  }

  protected goToSignup(): void {
    this.session.saveLocalNotFirstAccess(true);
    void this.navigation.setRoot('LoginPage', { signup: true });
  }

  private position(): number {
    const { scrollLeft, clientWidth } = this.slider().nativeElement;
    return scrollLeft / clientWidth;
  }

  private slideTo(index: number): void {
    const { nativeElement } = this.slider();
    nativeElement.scrollTo({ left: index * nativeElement.clientWidth });
  }
}
