import { Component, input, output, signal, viewChild } from '@angular/core';
import { outputFromObservable, toObservable } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@app/components/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { debounceTime, filter, switchMap } from 'rxjs';
import { Search } from '@app/components/search/search';
import { isIos } from '@app/device/platform';
import { Header } from './header';

/** Pause in typing before the search begins (ms). */
const PAUSE = 700;

/** The bar on top of a page whose search bar takes the title's place while it is needed. */
@Component({
  selector: 'app-search-header',
  host: { '[attr.title]': 'null' },
  imports: [Header, IonButton, IonHeader, IonIcon, IonToolbar, ReactiveFormsModule, Search],
  template: `
    @if (isSearching()) {
      <ion-header>
        <ion-toolbar>
          <div>
            <app-search [formControl]="control()" />
            <ion-button fill="clear" (click)="close()">Cancelar</ion-button>
          </div>
        </ion-toolbar>
      </ion-header>
    } @else {
      <app-header [title]="title()">
        <ion-button end aria-label="Pesquisar" (click)="open()"><ion-icon slot="icon-only" name="search" aria-hidden="true" /></ion-button>
      </app-header>
    }
  `,
  styles: `
    div {
      display: flex;
      align-items: center;
      padding-inline-start: var(--app-space-3);
    }
    div app-search {
      flex: 1;
      min-width: 0;
      padding: var(--app-space-1) 0;
    }
    ion-button {
      flex: none;
    }
  `,
})
export class SearchHeader {
  readonly title = input.required<string>();
  /** Emptied without an event when the search bar closes. */
  readonly control = input.required<FormControl<string>>();
  readonly closed = output();
  /** The text, once nobody has typed for a moment. */
  readonly search = outputFromObservable(
    toObservable(this.control).pipe(
      switchMap((control) => control.valueChanges),
      debounceTime(PAUSE),
      // The search bar may have closed meanwhile. Then the list stays as it is.
      filter(() => this.isSearching()),
    ),
  );

  protected readonly isSearching = signal(false);
  private readonly field = viewChild(Search);

  protected open(): void {
    this.isSearching.set(true);
    // An iPhone brings up its keyboard only for a tap on the field itself.
    if (!isIos()) {
      setTimeout(() => this.field()?.focus());
    }
  }

  protected close(): void {
    this.control().setValue('', { emitEvent: false });
    this.isSearching.set(false);
    this.closed.emit();
  }
}
