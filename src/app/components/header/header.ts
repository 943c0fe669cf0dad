import { Component, CUSTOM_ELEMENTS_SCHEMA, effect, ElementRef, inject, input, OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@app/components/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { defineCustomElement as defineBackButton } from '@ionic/core/components/ion-back-button.js';
import { Navigation } from '@app/core/navigation';

// The element itself: its Angular wrapper brings the router, which this app has no use for.
defineBackButton();

/**
 * The bar on top of a page: title, the way back (an X where the page stands in a modal) and, marked with `end`, the
 * page's own buttons. Anything unmarked comes below the title's line: a search bar, a segment.
 */
@Component({
  selector: 'app-header',
  // A browser would show the host's own title as a hint.
  host: { '[attr.title]': 'null' },
  imports: [IonButton, IonButtons, IonHeader, IonIcon, IonTitle, IonToolbar],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          @if (inModal() || hasClose()) {
            <ion-button aria-label="Fechar" (click)="close()"><ion-icon slot="icon-only" name="close" /></ion-button>
          } @else {
            <ion-back-button aria-label="Voltar" />
          }
          <ng-content select="[start]" />
        </ion-buttons>
        <ion-title role="heading" aria-level="1" tabindex="-1">
          <span [class.long]="title().length > 24">{{ title() }}</span>
          @if (note()) {
            <small>{{ note() }}</small>
          }
        </ion-title>
        <ion-buttons slot="end"><ng-content select="[end]" /></ion-buttons>
      </ion-toolbar>
      <ng-content />
    </ion-header>
  `,
  styles: `
    :host {
      display: block;
      z-index: 10;
    }
    /* On a narrow phone its words still fit between the way back and a button, however large its owner reads. */
    ion-title {
      padding-inline: var(--app-space-2);
      font-size: clamp(16px, 4.4vw, var(--app-text-large));
    }
    span {
      display: -webkit-box;
      overflow: hidden;
      line-height: 1.2;
      white-space: normal;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
    }
    span:has(+ small) {
      -webkit-line-clamp: 1;
    }
    .long {
      font-size: clamp(14px, 3.9vw, 1rem);
    }
    small {
      display: block;
      font-size: var(--app-text-small);
      font-weight: 400;
    }
    /* The framework's own rule looks for the bar right below the page. */
    :host-context(.can-go-back) ion-back-button {
      display: block;
    }
  `,
})
export class Header implements OnInit {
  readonly title = input('');
  /** A small second line below the title. */
  readonly note = input('');
  /** An X in place of the way back, where the page isn't one. */
  readonly hasClose = input(false);

  protected readonly inModal = signal(false);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly navigation = inject(Navigation);

  constructor() {
    // A modal is called what its bar says.
    effect(() => {
      const dialog = this.element.closest('ion-modal')?.shadowRoot?.querySelector('[role=dialog]');
      dialog?.setAttribute('aria-label', this.title());
    });
  }

  ngOnInit(): void {
    this.inModal.set(!!this.element.closest('ion-modal'));
  }

  protected close(): void {
    void this.navigation.close(this.element.closest<HTMLElement>('.ion-page')!);
  }
}
