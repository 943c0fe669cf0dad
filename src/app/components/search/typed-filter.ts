import { computed, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounceTime } from 'rxjs';
import { textControl } from '@app/components/form/text-control';
import { holds } from '@app/util/texts';

/** Filters a loaded list by what is typed into an `app-search`, after a pause in typing. To be created among the page's fields. */
export class TypedFilter {
  readonly control = textControl();
  /** Whether somebody is typing: from a letter until the filter runs. */
  readonly isTyping = signal(false);
  /** The text as it was typed. */
  readonly text = signal('');
  /** The text to look for. It is empty where everything is shown, as for "*". */
  readonly term = computed(() => {
    const term = this.text().trim().toLowerCase();
    return term === '*' ? '' : term;
  });

  /**
   * @param pause in typing before the filter runs (ms)
   * @param taken called when it runs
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
    return texts.some((text) => holds(text, this.term()));
  }

  /** The same with the blank before it: " 10" looks for "Bloco 10" and not for "110". */
  findsAsTyped(...texts: readonly (string | undefined)[]): boolean {
    return !this.term() || texts.some((text) => holds(text, this.text()));
  }
}
