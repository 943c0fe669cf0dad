import { Component, computed, effect, ElementRef, inject, input, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { FieldNameDirective } from '@app/directives/field-name.directive';
import { InnerPlaceholderDirective } from '@app/directives/inner-placeholder.directive';
import { IonInput } from '@ionic/angular/ion-input';
import { debounceTime, distinctUntilChanged, filter, fromEvent, map, merge, startWith } from 'rxjs';
import { formatTypedPhone } from '@app/util/formatters';
import { Errors, ErrorTexts, watchControl } from './errors';

/** Pause in typing before the mask formats the text (ms). */
const MASK_PAUSE = 50;

/** A text field with its label, its error line and, where given, a mask that formats what is typed. */
@Component({
  selector: 'app-field',
  hostDirectives: [InnerPlaceholderDirective],
  imports: [Errors, FieldNameDirective, IonButton, IonIcon, IonInput, ReactiveFormsModule],
  template: `
    <ion-input
      fill="outline"
      labelPlacement="stacked"
      [label]="label() || undefined"
      [fieldName]="label() || placeholder()"
      [placeholder]="placeholder()"
      [type]="revealed() ? 'text' : keys()"
      [inputmode]="keys() === 'tel' ? 'tel' : undefined"
      [autocomplete]="autocomplete()"
      [autocapitalize]="type() === 'text' ? 'sentences' : 'off'"
      [clearOnEdit]="false"
      [maxlength]="maxlength()!"
      [enterkeyhint]="enterkeyhint()"
      [formControl]="control()"
    >
      @if (icon()) {
        <ion-icon slot="start" [name]="icon()" aria-hidden="true" />
      }
      @if (type() === 'password') {
        <ion-button
          slot="end"
          fill="clear"
          tabindex="-1"
          [attr.aria-label]="revealed() ? 'Ocultar senha' : 'Mostrar senha'"
          (click)="reveal()"
        >
          <ion-icon slot="icon-only" [name]="revealed() ? 'eye-off-outline' : 'eye-outline'" aria-hidden="true" />
        </ion-button>
      }
      @if (clearable() && state()?.control?.enabled && state()?.control?.value) {
        <ion-button slot="end" fill="clear" color="medium" aria-label="Limpar" (click)="control().setValue('')">
          <ion-icon slot="icon-only" name="close" aria-hidden="true" />
        </ion-button>
      }
    </ion-input>
    <app-errors [control]="control()" [texts]="errors()" />
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
  `,
})
export class Field {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly control = input.required<FormControl<any>>();
  readonly errors = input<ErrorTexts>({});
  readonly label = input('');
  readonly placeholder = input('');
  /** A `phone` is written as people write its number; `tel` only brings the keys for other numbers. */
  readonly type = input<'text' | 'email' | 'phone' | 'tel' | 'password' | 'number' | 'url'>('text');
  readonly autocomplete = input<'on' | 'off' | 'email' | 'name' | 'tel' | 'current-password' | 'new-password'>('off');
  readonly icon = input('');
  /** A button in the field empties it. */
  readonly clearable = input(false);
  readonly maxlength = input<number>();
  /** What the keyboard's key does; by itself some phones go on to the next field with it. */
  readonly enterkeyhint = input<'send'>();
  readonly mask = input<(text: string) => string>();

  protected readonly keys = computed(() => (this.type() === 'phone' ? 'tel' : this.type()));
  protected readonly revealed = signal(false);
  protected readonly state = watchControl(this.control);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    effect((onCleanup) => {
      const mask = this.mask() ?? (this.type() === 'phone' ? formatTypedPhone : undefined);
      const control = this.control();
      if (mask) {
        const typing = control.valueChanges.pipe(startWith(control.value), debounceTime(MASK_PAUSE), distinctUntilChanged());
        // The text is formatted at once when the form is sent, because its rules are for formatted text.
        const sent = fromEvent<KeyboardEvent>(this.element, 'keydown').pipe(filter(({ key }) => key === 'Enter'));
        const left = merge(fromEvent(this.element, 'focusout'), sent).pipe(map(() => control.value));
        const subscription = merge(typing, left).subscribe((text) => this.format(String(text ?? ''), mask));
        onCleanup(() => subscription.unsubscribe());
      }
    });
  }

  protected reveal(): void {
    this.revealed.update((revealed) => !revealed);
    this.focus();
  }

  focus(): void {
    void this.element.querySelector('ion-input')?.setFocus();
  }

  /** Formats the text and keeps the caret at its distance from the end, so that a correction in the middle can go on. */
  private format(text: string, mask: (text: string) => string): void {
    const masked = mask(text);
    if (masked === text) {
      return;
    }
    const native = this.element.querySelector('input');
    const fromEnd = native && native === document.activeElement ? native.value.length - (native.selectionStart ?? 0) : undefined;
    this.control().setValue(masked);
    if (native && fromEnd) {
      requestAnimationFrame(() => {
        const caret = Math.max(0, native.value.length - fromEnd);
        native.setSelectionRange(caret, caret);
      });
    }
  }
}
