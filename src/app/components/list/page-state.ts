import { Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { cloudOfflineOutline, refresh } from 'ionicons/icons';
import type { AppError } from '@app/models/app-error';

// Drawings in the code, not files: without a connection they couldn't be loaded.
addIcons({ cloudOfflineOutline, refresh });

/** Fills the page while there is nothing else to show: loading, a failure that can be tried again, or no results. */
@Component({
  selector: 'app-page-state',
  // Anywhere on it counts: people tap the icon and the text as well. What couldn't be loaded comes by itself once the phone has its line back.
  host: { '(click)': 'canRetry() && retry.emit()', '(window:online)': 'canRetry() && retriesItself() && retry.emit()' },
  imports: [IonButton, IonIcon, IonSpinner],
  template: `
    @if (kind() === 'loading') {
      <ion-spinner aria-label="Carregando..." />
    } @else {
      <ion-icon [name]="icon() || (canRetry() ? 'cloud-offline-outline' : 'file-tray-outline')" aria-hidden="true" />
    }
    @if (finalText() || text(); as text) {
      <p>{{ text }}</p>
    }
    <ng-content />
    @if (canRetry()) {
      <ion-button fill="outline">
        <ion-icon slot="start" name="refresh" />
        {{ retryText() }}
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: var(--app-space-3);
      min-height: 60%;
      padding: var(--app-space-5);
      color: var(--app-muted);
      text-align: center;
    }
    ion-spinner {
      color: var(--ion-color-primary);
    }
    :host > ion-icon {
      padding: 22px;
      border-radius: 50%;
      background: color-mix(in srgb, var(--icon, var(--ion-color-primary)) 9%, transparent);
      color: var(--icon, var(--ion-color-primary));
      font-size: 40px;
    }
    p {
      max-width: 22em;
      margin: 0;
      white-space: pre-line;
    }
  `,
})
export class PageState {
  readonly kind = input.required<'loading' | 'error' | 'empty'>();
  readonly text = input('');
  readonly icon = input('');
  readonly retryText = input('Tentar novamente');
  /** Whether it also retries once the phone has its line back. */
  readonly retriesItself = input(true);
  /** The error. Where no second try helps, as for a deleted record, its own text replaces that of the page. */
  readonly error = input<AppError>();
  readonly retry = output();

  protected readonly finalText = computed(() => (this.error()?.isFinal ? this.error()!.message : ''));
  protected readonly canRetry = computed(() => this.kind() === 'error' && !this.finalText());
}
