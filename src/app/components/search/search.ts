import { Component, ElementRef, forwardRef, inject, input, model } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { IonIcon } from '@app/components/ion-icon';
import { InnerPlaceholderDirective } from '@app/directives/inner-placeholder.directive';

/**
 * A search field, on the bar of a page or above a list. For a `PagedList`, which waits for a pause and asks the service:
 * `<app-search [text]="list.search()" (textChange)="list.searchFor($event)" />`. It also takes a `[formControl]`. Further
 * buttons stand at its end.
 */
@Component({
  selector: 'app-search',
  host: { role: 'search' },
  hostDirectives: [InnerPlaceholderDirective],
  imports: [IonIcon],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => Search), multi: true }],
  template: `
    <div class="box">
      <ion-icon name="search" aria-hidden="true" />
      <input
        type="search"
        enterkeyhint="search"
        autocomplete="off"
        [attr.aria-label]="placeholder()"
        [placeholder]="placeholder()"
        [value]="text()"
        (input)="type($any($event.target).value)"
        (blur)="touched()"
      />
      @if (text()) {
        <button type="button" aria-label="Limpar" (click)="clear()"><ion-icon name="close" aria-hidden="true" /></button>
      }
      <ng-content />
    </div>
  `,
  styleUrl: './search.scss',
})
export class Search implements ControlValueAccessor {
  readonly placeholder = input('Pesquisar');
  /** The text as it was typed. Whoever compares it has to trim it. */
  readonly text = model('');

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private changed: (text: string) => void = () => undefined;
  protected touched: () => void = () => undefined;

  focus(): void {
    this.element.querySelector('input')!.focus();
  }

  writeValue(text: string | null): void {
    this.text.set(text ?? '');
  }

  registerOnChange(changed: (text: string) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  protected type(text: string): void {
    this.text.set(text);
    this.changed(text);
  }

  protected clear(): void {
    this.type('');
    this.focus();
  }
}
