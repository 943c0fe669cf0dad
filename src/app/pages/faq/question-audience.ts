import { Component, input } from '@angular/core';

/** Whom a question of the manual is for. */
@Component({
  selector: 'question-audience',
  template: `
    @if (role()) {
      <small>
        Para: <span>{{ role() }}</span>
      </small>
    }
  `,
  styles: `
    span {
      color: var(--app-error);
    }
  `,
})
export class QuestionAudience {
  readonly role = input.required<string>();
}
