import { Component, inject, input, output, signal } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Header } from '@app/components/header/header';
import { Action, Actions } from '@app/core/actions';
import { FormFrame } from './form-frame';
import { COUNTS_UPLOADS } from './uploads';

/** The whole of a page with one form: its bar with the button that sends, the fields, and what happens then. */
@Component({
  selector: 'app-form-page',
  imports: [FormFrame, Header, IonButton, IonContent],
  providers: [COUNTS_UPLOADS],
  template: `
    <app-header [title]="title()">
      <ion-button end [disabled]="form.isUploading() || isSending()" (click)="form.submit()">{{ button() }}</ion-button>
    </app-header>
    <ion-content>
      <app-form #form [group]="group()" (send)="submit()" (refuse)="refuse.emit()"><ng-content /></app-form>
    </ion-content>
    <ng-content select="ion-footer" />
  `,
  styles: `
    /* Header and content lay themselves out in the page. */
    :host {
      display: contents;
    }
  `,
})
export class FormPage<T> {
  readonly title = input.required<string>();
  readonly button = input('Salvar');
  readonly group = input.required<FormGroup>();
  /** What the button does; a page that does more answers `send`. */
  readonly action = input<Action<T>>();
  readonly saved = output<T>();
  readonly send = output();
  readonly refuse = output();

  private readonly actions = inject(Actions);
  /** Stays true after a success, so that nothing is sent again while the page closes. */
  protected readonly isSending = signal(false);

  protected async submit(): Promise<void> {
    this.send.emit();
    const action = this.action();
    if (!action || this.isSending()) {
      return;
    }
    this.isSending.set(true);
    const outcome = await this.actions.run(action);
    if (outcome.done) {
      this.saved.emit(outcome.value);
    } else {
      this.isSending.set(false);
    }
  }
}
