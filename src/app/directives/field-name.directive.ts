import { Directive, effect, ElementRef, inject, input } from '@angular/core';

/** The name of a field for screen readers. The framework reads `aria-label` only once, so that a later change wouldn't be heard. */
@Directive({ selector: 'ion-input[fieldName], ion-textarea[fieldName]' })
export class FieldNameDirective {
  readonly fieldName = input.required<string>();

  constructor() {
    const host = inject<ElementRef<HTMLIonInputElement | HTMLIonTextareaElement>>(ElementRef).nativeElement;
    effect(() => {
      const name = this.fieldName();
      void host.getInputElement().then((field) => field.setAttribute('aria-label', name));
    });
  }
}
