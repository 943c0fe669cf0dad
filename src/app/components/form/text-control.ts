import { FormControl, ValidatorFn, Validators } from '@angular/forms';
import { requiredText } from '@app/util/form-validators';

/**
 * The control of a text field that starts empty, and is empty again after a reset. Blanks alone don't pass for a text that
 * is `Validators.required`.
 */
export function textControl(...rules: ValidatorFn[]): FormControl<string> {
  const validators = rules.map((rule) => (rule === Validators.required ? requiredText : rule));
  return new FormControl('', { nonNullable: true, validators });
}
