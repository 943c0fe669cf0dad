import { FormControl, ValidatorFn } from '@angular/forms';

/** The control of a text field that starts empty, and is empty again after a reset. */
export function textControl(...rules: ValidatorFn[]): FormControl<string> {
  return new FormControl('', { nonNullable: true, validators: rules });
}
