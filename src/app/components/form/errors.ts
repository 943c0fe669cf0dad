import { Component, computed, input, Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { AbstractControl } from '@angular/forms';
import { map, startWith, switchMap } from 'rxjs';

/** The line for whichever rule fails, or one for each: of several failing rules the first one here speaks. */
export type ErrorTexts = string | Record<string, string>;

/** The control itself, announced anew at each change of its value, validity or touch. Call it where inputs live. */
export function watchControl<T extends AbstractControl>(control: Signal<T>): Signal<{ control: T } | undefined> {
  return toSignal(
    toObservable(control).pipe(
      switchMap((current) =>
        current.events.pipe(
          startWith(undefined),
          map(() => ({ control: current })),
        ),
      ),
    ),
  );
}

/** Whether a rule of the control or group fails, for a button that waits until it's right. */
export function isInvalid(control: AbstractControl): Signal<boolean> {
  const states = control.statusChanges.pipe(map(() => control.invalid));
  return toSignal(states, { initialValue: control.invalid });
}

/** The line under a field that says what is wrong, once the field has been touched. */
@Component({
  selector: 'app-errors',
  template: `
    @if (text()) {
      <p role="alert">{{ text() }}</p>
    }
  `,
  styles: `
    p {
      margin: var(--app-space-1) 0 0;
      color: var(--app-error);
      font-size: var(--app-text-small);
    }
  `,
})
export class Errors {
  readonly control = input.required<AbstractControl>();
  readonly texts = input.required<ErrorTexts>();

  private readonly state = watchControl(this.control);
  protected readonly text = computed(() => {
    const control = this.state()?.control;
    const texts = this.texts();
    if (!control?.touched || !control.errors) return '';
    return typeof texts === 'string' ? texts : texts[Object.keys(texts).find((key) => control.hasError(key)) ?? ''];
  });
}
