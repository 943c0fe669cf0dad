/*
 * Creates or edits a frequent question with one form, and the optional `faq` input decides which.
 * The form is filled first and the draft started after it; on submit, `saving` picks the update or
 * the create request and builds the resulting entry from the form. That entry closes the page and
 * reaches the list that opened it.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { map } from 'rxjs';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { CondoFaq } from '@app/models/condo-faq';
import { FaqService } from '@app/services/faq.service';

/**
 * Used by both the field's maxlength and the form's validator, so the two can't drift apart.
 */
const LONGEST_ANSWER = 3000;

/** Writes a frequent question with its answer, or changes one, and closes with it. */
@Component({
  selector: 'create-condo-faq-page',
  imports: [Field, FormPage, TextArea],
  template: `
    <app-form-page
      [title]="(faq() ? 'Editar' : 'Criar') + ' pergunta frequente'"
      [button]="faq() ? 'Salvar' : 'Criar'"
      [group]="form"
      [action]="saving"
      (saved)="page.close({ faq: $event })"
    >
      <!-- The answer comes next: its key sends nothing yet. -->
      <app-field
        label="Pergunta"
        placeholder="Digite a pergunta..."
        [control]="form.controls.question"
        [errors]="{ required: '* Pergunta é obrigatória', minlength: '* Pergunta muito curta' }"
        (keydown.enter)="$event.preventDefault()"
      />
      <app-text-area
        label="Resposta"
        placeholder="Digite aqui a resposta da pergunta..."
        [rows]="4"
        [maxlength]="longestAnswer"
        [control]="form.controls.answer"
        [errors]="{ required: '* Resposta é obrigatória', minlength: '* Resposta muito curta' }"
      />
    </app-form-page>
  `,
})
export class CreateCondoFaqPage implements OnInit {
  readonly faq = input<CondoFaq>();
  readonly page = injectPage<{ faq: CondoFaq }>();

  private readonly faqService = inject(FaqService);
  private readonly condo = injectCondo();

  protected readonly longestAnswer = LONGEST_ANSWER;
  /**
   * In Angular minLength lets an empty text pass, so `required` is needed beside it.
   */
  protected readonly form = new FormGroup({
    question: textControl(Validators.required, Validators.minLength(3)),
    answer: textControl(Validators.required, Validators.minLength(3), Validators.maxLength(LONGEST_ANSWER)),
  });
  private readonly draft = new Draft(() => this.form.getRawValue());
  protected readonly saving: Action<CondoFaq> = {
    loading: 'Criando...',
    // The input and the form are read when the request is made, not when the field is set.
    request: () => {
      const faq = this.faq();
      const body = this.form.getRawValue();
      // The entry is put together here from what was typed: an update lays the texts over the old
      // entry and keeps its other fields, a creation takes just the _id from the answer.
      return faq
        ? this.faqService.updateFaq(this.condo._id, faq._id, this.draft).pipe(map(() => ({ ...faq, ...body })))
        : this.faqService.createFaq(this.condo._id, this.draft).pipe(map(({ _id }) => ({ ...body, _id })));
    },
    failure: { message: 'Não foi possível criar esta pergunta frequente, verifique sua conexão e tente novmente' },
  };

  ngOnInit(): void {
    // Inputs aren't set yet in the constructor, hence ngOnInit. patchValue ignores keys without a
    // control, such as _id, where setValue would throw. Without an entry the form stays empty.
    this.form.patchValue(this.faq() ?? {});
    this.draft.start();
  }
}
