/*
 * Collects a new poll: the shared post fields, who votes, the alternatives and the last day. Some
 * of the input lives in controls of the inherited form, while the alternatives are a signal filled
 * by VoteChoicesField, so onSubmit checks their number by hand before it calls save. In read the
 * dates become exact moments and the alternatives become records.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { Attachments } from '@app/components/file-picker/attachments';
import { DateField } from '@app/components/form/date-field';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { Choice, SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { injectToday } from '@app/core/clock';
import { Dialogs } from '@app/core/dialogs';
import { OccurrenceFormBase } from '@app/pages/occurrence/occurrence-form-base';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { capitalizeText } from '@app/util/texts';
import { VoteChoicesField } from './vote-choices-field';

/** A new poll. It can't be changed later. */
@Component({
  selector: 'voting-occurrence-page',
  imports: [
    Attachments,
    DateField,
    Field,
    FormFrame,
    Group,
    Header,
    IonButton,
    IonContent,
    IonItem,
    IonToggle,
    ReactiveFormsModule,
    SelectField,
    TextArea,
    VoteChoicesField,
  ],
  templateUrl: './voting-occurrence-page.html',
  styleUrl: './voting-occurrence-page.scss',
})
export class VotingOccurrencePage extends OccurrenceFormBase {
  private readonly dialogs = inject(Dialogs);
  private readonly choicesField = viewChild.required(VoteChoicesField);

  protected readonly words = this.condo.words;
  /**
   * The values are fixed, but the second label uses the condo's own word for a unit.
   */
  protected readonly voteTypes: Choice<string>[] = [
    { value: 'USER', label: 'Pessoa' },
    { value: 'RESIDENCE', label: capitalizeText(this.words.residence.singular) },
  ];
  protected readonly voteType = textControl(Validators.required);
  /**
   * Undefined until the type changes for the first time, because valueChanges doesn't emit the
   * value a control starts with.
   */
  protected readonly chosenType = toSignal(this.voteType.valueChanges);
  protected readonly defaulterCanVote = new FormControl(true, { nonNullable: true });
  /**
   * Fixed when the page opens; the proposed end, the latest end and the start that is sent all
   * count from it.
   */
  private readonly votingStartDate = dayjs().startOf('day');
  protected readonly today = injectToday();
  protected readonly maxEndDate = this.votingStartDate.add(5, 'year').format(DAY);
  /**
   * A month further on, cut to the length of that month: opened on 31 January 2027, the page
   * proposes 28 February.
   */
  protected readonly votingEndDate = new FormControl(this.votingStartDate.add(1, 'month').format(DAY), {
    nonNullable: true,
    validators: Validators.required,
  });
  protected readonly voteChoices = signal<string[]>([]);

  constructor() {
    super();
    // Put into the form of the base, these controls count towards its validity. The toggle for
    // defaulters stays outside, as it has a valid value either way.
    this.occurrenceForm.addControl('voteType', this.voteType);
    this.occurrenceForm.addControl('votingEndDate', this.votingEndDate);
  }

  onSubmit(): void {
    // Must come before the count: with one alternative added and a second still in the input, the
    // poll has two only after this.
    this.choicesField().finish();
    if (this.voteChoices().length < 2) {
      void this.dialogs.failure('Adicione ao menos 2 alternativas', 3000);
      return;
    }
    // Compared as text, which needs dates written year first with padded parts. Today itself
    // passes, since the poll runs to the end of its last day.
    if (this.votingEndDate.value < this.today()) {
      void this.dialogs.failure('Escolha uma data de encerramento que ainda não passou', 3000);
      return;
    }
    void this.save({
      created: 'Enquete criada com sucesso',
      notCreated: 'Não foi possível criar esta ocorrência.\nTente novamente.',
      notUpdated: '',
    });
  }

  /**
   * The end is the last millisecond of the chosen day in local time, then written in UTC: 10 March
   * on a phone three hours behind UTC becomes 02:59:59.999 on 11 March. The answer about
   * defaulters is sent just for votes by unit; otherwise the spread of false adds no key.
   */
  protected read() {
    const voteType = this.voteType.value;
    return {
      ...this.buildOccurence(),
      type: 'VOTING' as const,
      votingFrom: this.votingStartDate.toISOString(),
      votingUntil: dayjs(this.votingEndDate.value).endOf('day').toISOString(),
      voteType,
      votes: this.voteChoices().map((text) => ({ text })),
      ...(voteType === 'RESIDENCE' && { defaulterCanVote: this.defaulterCanVote.value }),
    };
  }
}
