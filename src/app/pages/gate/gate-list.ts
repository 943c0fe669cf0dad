/*
 * Wraps the feed component with the texts, the filter and the note on the active unit that the
 * gate's lists have in common. The page projects its own entries into it and hands over a
 * GateFeed, which holds the state: its showFilter and residenceToFilterBy decide what appears
 * here, and the "Limpar" buttons call its resetFilter. Most texts are built from the name given to
 * the records, so 'encomendas' yields "Não existem encomendas em aberto."
 */
import { Component, computed, input, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { GateFilter } from '@app/components/feed/gate-filter';
import { GateFeed } from '@app/services/gate-feed';
import { NotificationBadges } from '@app/services/notification-badges';

/** Frames the records of one of the gate's own lists. */
@Component({
  selector: 'gate-list',
  imports: [FeedFrame, GateFilter, IonButton],
  template: `
    <app-feed
      loadingText="Carregando dados... Por favor aguarde."
      [errorText]="'Não foi possível obter os dados das ' + records() + ', clique no ícone acima para tentar novamente.'"
      [emptyText]="'Não existem ' + records() + ' em aberto.'"
      [endText]="'Não há mais ' + records() + '.'"
      more="mais ocorrências"
      [refreshErrorText]="failure() || 'Erro ao sincronizar com o servidor'"
      [nextErrorText]="failure() || 'Não foi possível sincronizar com o servidor'"
      [canPull]="!feed().showFilter()"
      resetText="Limpar"
      applyText="Filtrar"
      [endAfter]="8"
      [feed]="feed()"
      [badges]="badges()"
    >
      @if (feed().showFilter()) {
        <app-gate-filter filter [heading]="filterHeading()" [feed]="feed()" />
      }
      <!-- Its card is closed: parcels of the others may well be waiting. -->
      <div empty>
        @if (feed().residenceToFilterBy(); as unit) {
          <p>Filtro ativo: {{ unit.identification }}</p>
          <ion-button fill="outline" (click)="feed().resetFilter()">Limpar</ion-button>
        }
      </div>
      @if (!feed().showFilter() && feed().residenceToFilterBy(); as unit) {
        <p class="filtered">
          Filtro ativo: {{ unit.identification }}
          <ion-button fill="clear" (click)="feed().resetFilter()">Limpar</ion-button>
        </p>
      }
      <ng-content />
    </app-feed>
  `,
  styles: `
    :host {
      display: contents;
    }
    .filtered {
      display: flex;
      align-items: center;
      justify-content: space-between;
      margin: 0 var(--app-space-4);
    }
  `,
})
export class GateList {
  /**
   * The template and `failure` both read it, so the parent has to bind it; reading it unbound
   * throws.
   */
  readonly feed = input.required<GateFeed>();
  /** The badges of the list. A pull to refresh marks them as read. */
  readonly badges = input<NotificationBadges>();
  /** What the list calls its records. */
  readonly records = input('ocorrências');
  readonly filterHeading = input('Filtro');

  /**
   * Undefined while the list has no error. The template's `||` then falls back to a fixed text, as
   * it does for an empty message.
   */
  protected readonly failure = computed(() => this.feed().list.error()?.message);
  /**
   * Found only once the view is there, so toggleFilter can't be called while the page is still
   * being built.
   */
  private readonly frame = viewChild.required(FeedFrame);

  /** For the page's search button. */
  toggleFilter(): void {
    void this.frame().toggleFilter();
  }
}
