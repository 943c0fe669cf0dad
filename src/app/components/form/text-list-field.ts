import { Component, input, model } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { IonIcon } from '@app/components/ion-icon';
import { NumberedTexts } from './numbered-texts';
import { textControl } from './text-control';

/**
 * Texts that are typed and added one after the other. A button marked with `end` stands in the field while it is empty.
 * A form that is sent right now calls `add`: what was typed last belongs to it.
 */
@Component({
  selector: 'app-text-list-field',
  imports: [IonButton, IonIcon, IonInput, NumberedTexts, ReactiveFormsModule],
  template: `
    <app-numbered-texts [(texts)]="texts" />
    <ion-input
      fill="outline"
      enterkeyhint="done"
      [placeholder]="placeholder()"
      [aria-label]="label() || placeholder()"
      [autocapitalize]="isCode() ? 'characters' : 'sentences'"
      [class.code]="isCode() && typed()"
      [maxlength]="maxlength()!"
      [formControl]="text"
      (keydown.enter)="$event.preventDefault(); add()"
    >
      @if (typed()) {
        <ion-button slot="end" fill="outline" [attr.aria-label]="addLabel()" (click)="add()">
          <ion-icon slot="icon-only" name="add" aria-hidden="true" />
        </ion-button>
      } @else {
        <ion-icon slot="start" name="add" aria-hidden="true" />
        <ng-content select="[end]" />
      }
    </ion-input>
  `,
  styles: `
    :host {
      display: block;
    }
    .code {
      text-transform: uppercase;
    }
  `,
})
export class TextListField {
  readonly texts = model.required<string[]>();
  readonly placeholder = input.required<string>();
  /** For screen readers, where the placeholder doesn't name the field. */
  readonly label = input('');
  /** What the button does: "Adicionar alternativa". */
  readonly addLabel = input.required<string>();
  readonly maxlength = input<number>();
  /** Written in capitals. */
  readonly isCode = input(false);
  /** Whether a text may be added; one that may not stays in the field. */
  readonly accepts = input<(text: string) => boolean>(() => true);

  protected readonly text = textControl();
  protected readonly typed = toSignal(this.text.valueChanges);

  /** Adds what stands in the field. Returns false where that is refused. */
  add(): boolean {
    const text = this.text.value.trim();
    if (text && !this.accepts()(text)) {
      return false;
    }
    if (text) {
      this.texts.update((texts) => [...texts, this.isCode() ? text.toUpperCase() : text]);
    }
    this.text.reset();
    return true;
  }
}
