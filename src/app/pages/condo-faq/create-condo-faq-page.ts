import { Component, inject, input, OnInit } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map, Observable } from 'rxjs';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { Once } from '@app/core/once';
import { CondoFaq } from '@app/models/condo-faq';
import { FaqService } from '@app/services/faq.service';

const LONGEST_ANSWER = 3000;

/** Writes a frequent question with its answer, or changes one, and closes with it. */
@Component({
  selector: 'create-condo-faq-page',
  imports: [Field, FormFrame, Header, IonButton, IonContent, TextArea],
  template: `
    <app-header [title]="(faq() ? 'Editar' : 'Criar') + ' pergunta frequente'">
      <ion-button end (click)="frame.submit()">{{ faq() ? 'Salvar' : 'Criar' }}</ion-button>
    </app-header>
    <ion-content>
      <app-form #frame [group]="form" (send)="save()">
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
      </app-form>
    </ion-content>
  `,
})
export class CreateCondoFaqPage implements OnInit {
  readonly faq = input<CondoFaq>();
  readonly page = injectPage<{ faq: CondoFaq }>();

  private readonly actions = inject(Actions);
  private readonly faqService = inject(FaqService);
  private readonly condo = injectCondo();
  private readonly once = new Once();

  protected readonly longestAnswer = LONGEST_ANSWER;
  protected readonly form = new FormGroup({
    question: textControl(Validators.required, Validators.minLength(3)),
    answer: textControl(Validators.required, Validators.minLength(3), Validators.maxLength(LONGEST_ANSWER)),
  });

  ngOnInit(): void {
    this.form.patchValue(this.faq() ?? {});
  }

  protected async save(): Promise<void> {
    const outcome = await this.actions.run({
      loading: 'Criando...',
      request: () => this.send(),
      failure: { message: 'Não foi possível criar esta pergunta frequente, verifique sua conexão e tente novmente' },
    });
    if (outcome.done) {
      await this.page.close({ faq: outcome.value });
    }
  }

  private send(): Observable<CondoFaq> {
    const faq = this.faq();
    const body = this.form.getRawValue();
    return faq
      ? this.faqService.updateFaq(this.condo._id, faq._id, body).pipe(map(() => ({ ...faq, ...body })))
      : this.faqService.createFaq(this.condo._id, body, this.once).pipe(map(({ _id }) => ({ ...body, _id })));
  }
}
