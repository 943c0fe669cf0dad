/*
 * Turns typed text into entries of an array that is bound both ways with the parent. Enter, a
 * comma or leaving the field leads to add, which splits the text, appends its parts and empties
 * the field; a click on a chip, or backspace in an empty field, leads to remove. Text that isn't
 * added yet stands only in the control, so tags lacks it until add has run.
 */
import { Component, input, model } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { filter } from 'rxjs';
import { IonIcon } from '@app/components/ion-icon';
import { textControl } from './text-control';

/** Short texts, each a chip of its own. The enter key or a comma ends one. */
@Component({
  selector: 'app-tags-field',
  imports: [IonIcon, IonInput, ReactiveFormsModule],
  template: `
    @for (tag of tags(); track $index) {
      <button type="button" [attr.aria-label]="'Remover ' + tag" (click)="remove($index)">
        {{ tag }} <ion-icon name="close" aria-hidden="true" />
      </button>
    }
    <ion-input
      fill="outline"
      enterkeyhint="done"
      [aria-label]="label()"
      [formControl]="text"
      (keydown.enter)="$event.preventDefault(); add()"
      (keydown.backspace)="text.value || remove(tags().length - 1)"
      (ionBlur)="add()"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--app-space-2);
      margin-bottom: var(--app-space-3);
    }
    button {
      display: flex;
      align-items: center;
      gap: var(--app-space-1);
      min-height: 44px;
      margin-bottom: var(--app-space-2);
      padding: 0 var(--app-space-3);
      border-radius: 22px;
      background: var(--ion-color-light);
      color: inherit;
      font: inherit;
    }
    ion-input {
      flex: 1 1 100%;
    }
  `,
})
export class TagsField {
  readonly tags = model.required<string[]>();
  readonly label = input.required<string>();

  protected readonly text = textControl();

  constructor() {
    // Phones' keyboards don't tell which key it was.
    const ended = this.text.valueChanges.pipe(filter((text) => text.includes(',')));
    // The reset in add emits once more, but an empty text has no comma and is filtered out, so
    // this doesn't call itself forever.
    ended.pipe(takeUntilDestroyed()).subscribe(() => this.add());
  }

  /** Adds what stands in the field. A form that is being sent calls it, too. */
  add(): void {
    // Blank parts are dropped: "a, ,b," gives "a" and "b", and an empty field gives nothing.
    const typed = this.text.value
      .split(',')
      .map((tag) => tag.trim())
      .filter(Boolean);
    // A new array, as a signal doesn't notice one that is changed in place. Equal texts may stand
    // in it twice.
    this.tags.update((tags) => [...tags, ...typed]);
    this.text.reset();
  }

  /**
   * Goes by position, so that of two equal tags only one goes. Backspace without any tags passes
   * -1, which matches no position and removes nothing.
   */
  protected remove(index: number): void {
    this.tags.update((tags) => tags.filter((_, position) => position !== index));
  }
}
