import { Component, DestroyRef, effect, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import type { RefresherCustomEvent } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { refreshAfterLateActions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Timeline } from '@app/core/timeline';
import { KeepPlaceDirective } from '@app/directives/keep-place.directive';
import { PullPlaceDirective } from '@app/directives/pull-place.directive';
import { LoadingMore } from './loading-more';
import { PageState } from './page-state';

/**
 * Frames the entries of a `Timeline` inside `ion-content`: pull to refresh, the full-page states, and the older page
 * when the upper end comes near. What is in sight stays there while entries come or grow above it. What is marked with
 * `empty` stands below the text of an empty list.
 */
@Component({
  selector: 'app-timeline',
  // Once the phone has its line back, the search that has failed goes on. A tap begins anew.
  host: { '(window:online)': 'timeline().status.isError() && timeline().load()' },
  hostDirectives: [KeepPlaceDirective],
  imports: [IonButton, IonRefresher, IonRefresherContent, LoadingMore, PageState, PullPlaceDirective],
  template: `
    <ion-refresher slot="fixed" (ionRefresh)="pull($event)">
      <ion-refresher-content pullingText="Arraste para atualizar" />
    </ion-refresher>
    @if (olderFailed()) {
      <ion-button expand="block" fill="clear" (click)="loadOlder()">Falha ao carregar. Tentar novamente</ion-button>
    } @else if (timeline().hasOlder()) {
      <app-loading-more />
    }
    @let isListed = timeline().entries().length > 0;
    @if (timeline().status.isDownloading()) {
      <app-page-state kind="loading" [class.above]="isListed" [text]="loadingText()" />
    } @else if (timeline().status.isError()) {
      <app-page-state
        kind="error"
        [class.above]="isListed"
        [text]="errorText()"
        [error]="timeline().error()"
        [retriesItself]="false"
        (retry)="refresh()()"
      />
    } @else if (timeline().status.isSuccess() && !isListed) {
      <app-page-state kind="empty" [icon]="emptyIcon()" [text]="emptyText()"><ng-content select="[empty]" /></app-page-state>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
    }
    app-page-state {
      min-height: 40vh;
    }
    /* Whoever is at the lower end of the list sees it too. */
    .above {
      position: sticky;
      z-index: 1;
      top: 0;
      min-height: 0;
      border-bottom: 1px solid var(--app-line);
      background: var(--ion-background-color);
    }
  `,
})
export class TimelineFrame {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly timeline = input.required<Timeline<any>>();
  readonly refresh = input.required<() => Promise<void>>();
  readonly loadingText = input.required<string>();
  readonly errorText = input.required<string>();
  readonly emptyText = input.required<string>();
  readonly emptyIcon = input('');
  /** The toast after an older page failed to load. */
  readonly olderErrorText = input('Erro');

  protected readonly olderFailed = signal(false);
  private readonly dialogs = inject(Dialogs);
  private readonly destroyRef = inject(DestroyRef);
  private readonly place = inject(KeepPlaceDirective);
  private readonly older = viewChild<LoadingMore, ElementRef<HTMLElement>>(LoadingMore, { read: ElementRef });
  private isLoading = false;

  constructor() {
    refreshAfterLateActions(() => void this.refresh()());
    effect((onCleanup) => {
      const [loader, root] = [this.older()?.nativeElement, this.place.scroller()];
      // The loader is observed anew with each page: if it is still in sight, the next page is loaded.
      const { entries } = this.timeline();
      const listed = entries();
      if (loader && root) {
        const observer = new IntersectionObserver(
          (changes) => {
            // A busy phone reports several changes at once, of which the last counts, and some that are older than the newest page.
            if (changes.at(-1)?.isIntersecting && entries() === listed) {
              void this.loadOlder();
            }
          },
          { root },
        );
        observer.observe(loader);
        onCleanup(() => observer.disconnect());
      }
    });
  }

  /** Goes to the newest entry, also to one that is yet to be drawn. */
  toEnd(): void {
    this.place.toEnd();
  }

  protected async loadOlder(): Promise<void> {
    if (this.isLoading) {
      return;
    }
    this.isLoading = true;
    this.olderFailed.set(false);
    try {
      await this.timeline().older();
    } catch {
      if (!this.destroyRef.destroyed) {
        this.olderFailed.set(true);
        void this.dialogs.failure(this.olderErrorText());
      }
    } finally {
      this.isLoading = false;
    }
  }

  protected pull({ target }: RefresherCustomEvent): void {
    void this.refresh()().finally(() => target.complete());
  }
}
