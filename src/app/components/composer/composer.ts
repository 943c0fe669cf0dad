import { Component, ElementRef, inject, input, model, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonIcon } from '@app/components/ion-icon';
import { AutosizeDirective } from '@app/directives/autosize.directive';
import { InnerPlaceholderDirective } from '@app/directives/inner-placeholder.directive';

/**
 * The lower end of a page on which people write to each other: the text box, which grows with its text, and the button
 * that sends it. What is marked with `start` stands before the box, with `above` over it, anything else below it.
 */
@Component({
  selector: 'app-composer',
  hostDirectives: [InnerPlaceholderDirective],
  imports: [AutosizeDirective, IonButton, IonFooter, IonIcon, IonSpinner, IonTextarea],
  template: `
    <ion-footer>
      <ng-content select="[above]" />
      <div>
        <ng-content select="[start]" />
        <ion-textarea
          [autosize]="text()"
          autosizeMaxHeight="30vh"
          autocapitalize="sentences"
          aria-label="Mensagem"
          [placeholder]="placeholder()"
          [rows]="1"
          [spellcheck]="true"
          [readonly]="isReadonly()"
          [value]="text()"
          (ionInput)="text.set($event.detail.value ?? '')"
        />
        <ion-button fill="clear" aria-label="Enviar" [disabled]="!canSend() || !text().trim()" (click)="send.emit()">
          @if (isBusy()) {
            <ion-spinner slot="icon-only" aria-hidden="true" />
          } @else {
            <ion-icon slot="icon-only" name="send" />
          }
        </ion-button>
      </div>
      <ng-content />
    </ion-footer>
  `,
  styleUrl: './composer.scss',
})
export class Composer {
  readonly placeholder = input('Escreva uma mensagem...');
  readonly text = model('');
  readonly canSend = input.required<boolean>();
  readonly isBusy = input(false);
  readonly isReadonly = input(false);
  readonly send = output();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  async focus(): Promise<void> {
    await this.box.setFocus();
  }

  private get box(): HTMLIonTextareaElement {
    return this.element.querySelector('ion-textarea')!;
  }
}
