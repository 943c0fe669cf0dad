import { Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import type { RefresherCustomEvent } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Group } from '@app/components/group/group';
import type { TypedFilter } from '@app/components/search/typed-filter';
import { NearDirective } from '@app/directives/near.directive';
import { PullPlaceDirective } from '@app/directives/pull-place.directive';
import { refreshAfterLateActions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import type { GrowingList } from '@app/core/growing-list';
import { Loaded } from '@app/core/loaded';
import { PagedList } from '@app/core/paged-list';
import { WholeList } from '@app/core/whole-list';
import { LoadingMore } from './loading-more';
import { PageState } from './page-state';
import { Placeholders } from './placeholders';

/**
 * The frame of a list inside `ion-content`: pull to refresh, the loading, error and empty states, and the next page
 * when the end comes near. It takes a `PagedList` or a `Loaded`. Content marked with `empty` stands below the text of
 * an empty list.
 */
@Component({
  selector: 'app-list',
  // What couldn't be read anew comes by itself once the phone has its line back. In place of an empty list stands a page state, which does the same.
  host: { '(window:online)': 'list().status.isError() && list().items().length && list().refresh()' },
  imports: [
    Group,
    IonButton,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    IonSpinner,
    LoadingMore,
    NearDirective,
    PageState,
    Placeholders,
    PullPlaceDirective,
  ],
  template: `
    <ion-refresher slot="fixed" [disabled]="!canPull() || list().status.isDownloading()" (ionRefresh)="refresh($event)">
      <ion-refresher-content pullingText="Arraste para atualizar" refreshingText="Atualizando..." />
    </ion-refresher>
    @if (list().status.isRefreshing() && !isPulled()) {
      <ion-progress-bar type="indeterminate" aria-label="Carregando..." />
    }
    @if (list().status.isDownloading()) {
      <app-group><app-placeholders /></app-group>
      @if (loadingText()) {
        <p class="muted"><ion-spinner aria-hidden="true" /> {{ loadingText() }}</p>
      }
    } @else if (list().items().length) {
      @if (filter()?.isTyping()) {
        <app-page-state kind="loading" text="Filtrando..." />
      } @else if (notFoundText() && !found()?.length) {
        <app-page-state kind="empty" icon="search-outline" [text]="notFoundText()"><ng-content select="[notFound]" /></app-page-state>
      } @else {
        <ng-content />
        @if (pages(); as pages) {
          @if (pages.nextFailed()) {
            <ion-button expand="block" fill="clear" (click)="pages.next()">Falha ao carregar. Tentar novamente</ion-button>
          } @else if (pages.hasMore()) {
            <app-loading-more [what]="more()" [near]="pages.items()" (reached)="pages.next()" />
          } @else if (endText() && pages.status.isSuccess() && pages.items().length > endAfter()) {
            <p class="muted">{{ endText() }}</p>
          }
        } @else if (rows()?.hasMore()) {
          <app-loading-more [what]="more()" [near]="rows()!.shown()" (reached)="rows()!.more()" />
        }
      }
    } @else if (list().status.isError()) {
      <app-page-state kind="error" [text]="errorText()" [error]="list().error()" [retryText]="retryText()" (retry)="list().load()" />
    } @else if (list().status.isSuccess()) {
      <app-page-state kind="empty" [icon]="emptyIcon()" [text]="emptyText()"><ng-content select="[empty]" /></app-page-state>
    }
  `,
  styles: `
    :host {
      display: block;
      min-height: 100%;
    }
    /* The bar lies over the list, so that nothing moves, and appears only where the answer takes a while. */
    ion-progress-bar {
      position: absolute;
      top: 0;
      left: 0;
      z-index: 1;
      animation: appear 0s 0.3s both;
    }
    @keyframes appear {
      from {
        visibility: hidden;
      }
    }
    app-page-state {
      min-height: 60vh;
    }
    .muted {
      margin: var(--app-space-4);
      text-align: center;
      white-space: pre-line;
    }
    ion-spinner {
      vertical-align: middle;
    }
  `,
})
export class ListFrame {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly list = input.required<PagedList<any> | Loaded<unknown>>();
  readonly loadingText = input('');
  readonly errorText = input('Não foi possível carregar os dados.');
  /** The toast after a pull that failed. */
  readonly refreshErrorText = input<string>();
  /** The toast after the next page failed to load, beside the button in its place. */
  readonly nextErrorText = input('');
  readonly canPull = input(true);
  readonly retryText = input('Tentar novamente');
  readonly emptyText = input('Nada por aqui ainda.');
  readonly emptyIcon = input('');
  /** Emits before a pull reads the list again. */
  readonly pull = output();
  /** The rows that are drawn so far, of a long list that comes whole. */
  readonly rows = input<GrowingList<unknown>>();
  /** The search of the list. While somebody types, the rows are hidden. */
  readonly filter = input<TypedFilter>();
  /** The text when a search finds nothing. Content marked with `notFound` stands below it. */
  readonly notFoundText = input('');
  /** What the next page holds, or the next rows: "mais pessoas". */
  readonly more = input('mais');
  /** The text below the last page of a list with more than `endAfter` entries. */
  readonly endText = input('');
  readonly endAfter = input(0);

  protected readonly pages = computed(() => {
    const list = this.list();
    return list instanceof PagedList ? list : undefined;
  });
  /** What is left of a whole list by its search. */
  protected readonly found = computed(() => {
    const list = this.list();
    return (this.rows() ?? (list instanceof WholeList ? list : undefined))?.shown();
  });
  readonly isPulled = signal(false);
  private readonly dialogs = inject(Dialogs);

  constructor() {
    effect(() => {
      const text = this.pages()?.nextFailed() && untracked(this.nextErrorText);
      if (text) {
        void this.dialogs.failure(text);
      }
    });
    refreshAfterLateActions(() => void this.list().refresh());
  }

  protected async refresh({ target }: RefresherCustomEvent): Promise<void> {
    const list = this.list();
    this.isPulled.set(true);
    this.pull.emit();
    await list.refresh();
    this.isPulled.set(false);
    await target.complete();
    if (list.status.isError()) {
      const error = list.error();
      const text = error?.isFinal ? error.message : (this.refreshErrorText() ?? 'Erro ao sincronizar com o servidor');
      void this.dialogs.failure(text, 3000);
    }
  }
}
