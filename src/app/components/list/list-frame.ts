import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import type { InfiniteScrollCustomEvent, RefresherCustomEvent } from '@ionic/angular';
import { PagedList } from '../../services/paged-list';
import { PageState } from './page-state';

/**
 * Frames the items of a `PagedList` inside `ion-content`: pull to refresh, the full-page states in their place, and
 * the next page when the end comes near.
 */
@Component({
  selector: 'app-list',
  imports: [IonButton, IonInfiniteScroll, IonInfiniteScrollContent, IonRefresher, IonRefresherContent, PageState],
  template: `
    <ion-refresher slot="fixed" [disabled]="list().status.isDownloading()" (ionRefresh)="refresh($event)">
      <ion-refresher-content pullingText="Arraste para atualizar" refreshingText="Atualizando..." />
    </ion-refresher>
    @if (list().status.isDownloading()) {
      <app-page-state kind="loading" />
    } @else if (list().status.isError()) {
      <app-page-state kind="error" [text]="errorText()" (retry)="list().load()" />
    } @else if (!list().items().length && !list().status.isRefreshing()) {
      <app-page-state kind="empty" [icon]="emptyIcon()" [text]="emptyText()" />
    } @else {
      <ng-content />
      @if (list().nextFailed()) {
        <ion-button expand="block" fill="clear" (click)="list().next()">Falha ao carregar. Tentar novamente</ion-button>
      } @else {
        <ion-infinite-scroll threshold="600px" [disabled]="!list().hasMore()" (ionInfinite)="next($event)">
          <ion-infinite-scroll-content loadingText="Carregando mais..." />
        </ion-infinite-scroll>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      min-height: 100%;
    }
    app-page-state {
      min-height: 60vh;
    }
  `,
})
export class ListFrame {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly list = input.required<PagedList<any>>();
  readonly errorText = input('Não foi possível carregar os dados.');
  readonly emptyText = input('Nada por aqui ainda.');
  readonly emptyIcon = input('');

  protected refresh(event: RefresherCustomEvent): void {
    void this.list().refresh().finally(() => event.target.complete());
  }

  protected next(event: InfiniteScrollCustomEvent): void {
    void this.list().next().finally(() => event.target.complete());
  }
}
