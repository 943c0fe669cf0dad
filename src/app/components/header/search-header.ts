import { Component, ElementRef, inject, input, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@app/components/ion-icon';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { isIos } from '@app/device/platform';
import { Header } from './header';

/** The bar on top of a page whose search bar takes the title's place while it is needed. */
@Component({
  selector: 'app-search-header',
  host: { '[attr.title]': 'null' },
  imports: [Header, IonButton, IonHeader, IonIcon, IonSearchbar, IonToolbar, ReactiveFormsModule],
  template: `
    @if (isSearching()) {
      <ion-header>
        <ion-toolbar>
          <ion-searchbar
            placeholder="Pesquisar"
            showCancelButton="always"
            cancelButtonText="Cancelar"
            [formControl]="control()"
            (ionCancel)="close()"
          />
        </ion-toolbar>
      </ion-header>
    } @else {
      <app-header [title]="title()">
        <ion-button end aria-label="Pesquisar" (click)="open()"><ion-icon slot="icon-only" name="search" aria-hidden="true" /></ion-button>
      </app-header>
    }
  `,
  styles: `
    /* The framework reckons with a title above it. */
    ion-searchbar.ios {
      padding-block: var(--app-space-2);
    }
  `,
})
export class SearchHeader {
  readonly title = input.required<string>();
  /** Emptied without an event when the search bar closes. */
  readonly control = input.required<FormControl<string>>();

  protected readonly isSearching = signal(false);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected open(): void {
    this.isSearching.set(true);
    // An iPhone brings up its keyboard only for a tap on the field itself.
    if (!isIos()) {
      setTimeout(() => void this.element.querySelector('ion-searchbar')?.setFocus(), 100);
    }
  }

  protected close(): void {
    this.control().setValue('', { emitEvent: false });
    this.isSearching.set(false);
  }
}
