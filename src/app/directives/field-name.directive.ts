import { Directive, effect, ElementRef, inject, input } from '@angular/core';

/** What screen readers call a field. The framework reads its `aria-label` once: whoever chose another document heard the first one. */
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
