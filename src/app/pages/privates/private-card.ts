import { DatePipe } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { PostButton } from '../../components/feed/post-button';
import { PostHead } from '../../components/feed/post-head';
import { FilePickerComponent } from '../../components/file-picker/file-picker.component';
import { LogViewedDataDirective } from '../../directives/log-viewed-data.directive';
import { Condo } from '../../models/condo';
import { PrivateOccurrence } from '../../models/occurrence';
import { User } from '../../models/user';
import { CustomLabelsPipe } from '../../pipes/custom-labels.pipe';
import { NotificationBadge } from '../../services/notification-badges';
import { SessionService } from '../../services/session.service';

/** One occurrence of the list: what was reported, who can see it and what became of it. */
@Component({
  selector: 'private-card',
  imports: [CustomLabelsPipe, DatePipe, FilePickerComponent, IonButton, IonCard, LogViewedDataDirective, PostButton, PostHead],
  templateUrl: './private-card.html',
  styleUrl: './private-card.scss',
})
export class PrivateCard {
  readonly occurrence = input.required<PrivateOccurrence>();
  readonly condo = input.required<Condo>();
  readonly badge = input<NotificationBadge>();
  readonly action = output();
  readonly comment = output();
  readonly closing = output();

  private readonly user = inject(SessionService).user;
  protected readonly canClose = computed(() => this.occurrence().canClose(this.user));
  /** Whoever may edit it may delete it too. */
  protected readonly hasAction = computed(() => this.occurrence().canDelete(this.user));
  protected readonly residences = computed(() => this.occurrence().viewers.residences.map(({ identification }) => identification).join(', '));
  protected readonly people = computed(() => this.occurrence().viewers.users.map((person) => new User(person).fullName));
}
