import { computed, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounceTime } from 'rxjs';
import { textControl } from '@app/components/form/text-control';
import { holds } from '@app/util/texts';

/**
 * Filters a list that is there already by what is typed into an `app-search`, once nobody has typed for a moment. To be
 * built where the page's fields are.
 */
export class TypedFilter {
  readonly control = textControl();
  /** From a letter until it's taken up. */
  readonly isTyping = signal(false);
  /** As it was typed. */
  readonly text = signal('');
  /** Empty where everything is shown: "*" asks for that as well. */
  readonly term = computed(() => {
    const term = this.text().trim().toLowerCase();
    return term === '*' ? '' : term;
  });

  /**
   * @param pause milliseconds without a further letter
   * @param taken called after it
   */
  constructor(
    pause: number,
    private readonly taken?: () => void,
  ) {
    const typing = this.control.valueChanges.pipe(takeUntilDestroyed());
    typing.subscribe(() => this.isTyping.set(true));
    typing.pipe(debounceTime(pause)).subscribe(() => this.takeNow());
  }

  /** For the keyboard's search key, which doesn't wait for the pause. */
  takeNow(): void {
    this.text.set(this.control.value);
    this.taken?.();
    this.isTyping.set(false);
  }

  /** Puts a text into the field and looks for it at once. */
  lookFor(text: string): void {
    this.control.setValue(text, { emitEvent: false });
    this.takeNow();
  }

  /** Whether one of the texts holds what is looked for. */
  finds(...texts: readonly (string | undefined)[]): boolean {
    const term = this.term();
    return !term || texts.some((text) => holds(text, term));
  }
}
