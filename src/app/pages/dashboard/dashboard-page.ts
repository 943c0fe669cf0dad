import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Header } from '../../components/header/header';
import { Entrance } from '../../services/entrance';
import { Navigation } from '../../services/navigation';
import { SessionService } from '../../services/session.service';

@Component({
  selector: 'page-dashboard',
  imports: [Header, IonButton, IonContent],
  template: `
    <app-header title="Quintrel" />
    <ion-content>
      <div class="page-column">
        <h1>{{ session.user?.firstName }} {{ session.user?.lastName }}</h1>
        <p>{{ session.user?.defaultCondo?.name }}</p>
        <p class="muted">{{ session.user?.getUserRoleLabel() }}</p>
        <ion-button expand="block" (click)="navigation.openModal('UserPage')">Meus dados</ion-button>
        <ion-button expand="block" (click)="navigation.push('SettingsPage')">Configurações</ion-button>
        <ion-button expand="block" fill="outline" (click)="entrance.askToLeave()">Sair</ion-button>
      </div>
    </ion-content>
  `,
})
export class DashboardPage {
  protected readonly entrance = inject(Entrance);
  protected readonly navigation: Navigation = inject(Navigation);
  protected readonly session = inject(SessionService);
}
