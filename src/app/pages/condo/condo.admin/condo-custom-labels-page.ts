/*
 * Edits the singular and plural words a condo uses for its people, its units and itself. KINDS
 * drives both the sections of the template and the filling of the form, whose groups carry the
 * same keys. Stored labels or the capitalized usual ones are filled in before the draft starts,
 * and what the draft reads is put in lower case, ready to be sent through CondoSettings.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { Condo, CustomLabels, defaultLabels } from '@app/models/condo';
import { capitalizeText } from '@app/util/texts';
import { CondoSettings } from '@app/services/condo-settings';

/**
 * Its order is the order on the page. A kind added here also needs a group in labelsForm and a
 * line in read().
 */
const KINDS: { kind: keyof CustomLabels; heading: string }[] = [
  { kind: 'resident', heading: 'Rótulo de pessoa' },
  { kind: 'residence', heading: 'Rótulo de Unidade' },
  { kind: 'condo', heading: 'Rótulo de Condomínio' },
];

/**
 * A function, because each kind needs its own controls: a shared group would show the same words
 * in all three sections.
 */
const word = () => new FormGroup({ singular: textControl(Validators.required), plural: textControl(Validators.required) });

/**
 * The condo's own words for its people, its units and itself. The app goes on with the former ones until it reads the
 * person's record again.
 */
@Component({
  selector: 'condo-custom-labels-page',
  imports: [Field, FormPage],
  template: `
    <app-form-page title="Rótulos customizados" [group]="labelsForm" (send)="onSubmit()">
      @for (entry of kinds; track entry.kind) {
        @let fields = labelsForm.controls[entry.kind].controls;
        <h2>{{ entry.heading }}</h2>
        <app-field label="Singular" [maxlength]="40" [control]="fields.singular" />
        <app-field label="Plural" [maxlength]="40" [control]="fields.plural" />
      }
    </app-form-page>
  `,
})
export class CondoCustomLabelsPage implements OnInit {
  readonly condo = input.required<Condo>();

  private readonly settings = inject(CondoSettings);
  readonly page = injectPage();

  protected readonly kinds = KINDS;
  protected readonly labelsForm = new FormGroup({ resident: word(), residence: word(), condo: word() });

  /**
   * Wrapped in `customLabels`, the property of the condo under which the words are saved.
   */
  private readonly draft = new Draft(() => ({ customLabels: this.read() }));

  ngOnInit(): void {
    const usual = defaultLabels();
    for (const { kind } of KINDS) {
      const { singular, plural } = usual[kind];
      // The usual words stand in when the condo has none of its own for this kind. They are
      // capitalized just for show, since read() lowers them again.
      const own = this.condo().customLabels?.[kind] ?? { singular: capitalizeText(singular), plural: capitalizeText(plural) };
      this.labelsForm.controls[kind].setValue({ singular: own.singular ?? '', plural: own.plural ?? '' });
    }
    // Comes after the filling, so that the words put in above are the draft's starting point and
    // don't count as typed.
    this.draft.start();
  }

  protected async onSubmit(): Promise<void> {
    // No callback is given for the session here, unlike on the configuration page.
    await this.settings.save(this.page, this.condo(), this.draft);
  }

  private read() {
    const typed = this.labelsForm.getRawValue();
    // Capitals typed or filled in don't count: "Morador" and "MORADOR" are both read as "morador".
    const lower = ({ singular, plural }: typeof typed.condo) => ({ singular: singular.toLowerCase(), plural: plural.toLowerCase() });
    return { resident: lower(typed.resident), residence: lower(typed.residence), condo: lower(typed.condo) };
  }
}
