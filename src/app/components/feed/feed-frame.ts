import { Component, ElementRef, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { Feed } from '@app/services/feed';
import { NotificationBadges } from '@app/services/notification-badges';
import { ListFrame } from '@app/components/list/list-frame';

/** Frames the cards of a `Feed` inside `ion-content`. What the filter card holds is marked with `filter`. */
@Component({
  selector: 'app-feed',
  imports: [IonButton, IonCard, ListFrame],
  templateUrl: './feed-frame.html',
  styleUrl: './feed-frame.scss',
})
export class FeedFrame {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly feed = input.required<Feed<any>>();
  /** The badges of the list. A pull to refresh marks them as read. */
  readonly badges = input<NotificationBadges>();
  readonly loadingText = input('Carregando dados. Por favor aguarde');
  readonly errorText = input('Não foi possível obter os dados, puxe para baixo para tentar novamente.');
  readonly refreshErrorText = input<string>();
  readonly nextErrorText = input('Erro');
  readonly canPull = input(true);
  readonly emptyText = input.required<string>();
  /** Stands below the last card of a list with more than `endAfter`. */
  readonly endText = input('');
  readonly endAfter = input(5);
  /** What the next page holds. */
  readonly more = input('mais');
  readonly resetText = input('Resetar');
  readonly applyText = input('Buscar');

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected pulled(): void {
    this.feed().liftFilter?.();
    this.badges()?.readAll();
  }

  /** For the page's search button. */
  async toggleFilter(): Promise<void> {
    const { showFilter } = this.feed();
    if (!showFilter()) {
      await this.element.closest('ion-content')?.scrollToTop(200);
    }
    showFilter.update((isShown) => !isShown);
  }
}
