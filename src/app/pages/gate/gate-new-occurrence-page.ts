/*
 * Sets the shared gate form up for a choice among kinds of notice. Each change of the kind puts
 * its texts into the form and locks the title if the kind has one. The constructor subscribes
 * before ngOnInit of the base sets the kind of an edited record, so the usual texts come first and
 * the record's own then replace them.
 */
import { Component, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { delay, filter, pairwise } from 'rxjs';
import { Navigation } from '@app/core/navigation';
import { idOf } from '@app/models/entity';
import { GATE_FORM, GateForm } from './gate-form';

/** What happens at the gate, with the texts that say so. */
const KINDS = [
  {
    value: 'DELIVERY',
    label: 'Recebimento de encomenda',
    title: 'Recebimento de encomenda',
    description: 'Chegou encomenda para sua residência, compareça a portaria para retirá-la.',
  },
  {
    value: 'NOISE',
    label: 'Excesso de barulho após às 22h',
    title: 'Excesso de barulho após às 22h',
    description: 'Lembrando que não é permitido fazer barulho após as 22h.',
  },
  { value: 'OTHER', label: 'Outros', title: '', description: '' },
];

/** A notice of the gate to some units, new or corrected. */
@Component({
  selector: 'gate-new-occurrence-page',
  imports: GATE_FORM,
  templateUrl: './gate-form.html',
})
export class GateNewOccurrencePage extends GateForm {
  private readonly navigation = inject(Navigation);
  private readonly content = viewChild.required(IonContent);

  protected readonly words = {
    created: 'Novo aviso portaria',
    edited: 'Editar aviso portaria',
    noUnit: '* Selecione ao menos uma residência',
  };
  protected override readonly kinds = KINDS;
  protected override readonly rows = 2;
  protected override readonly codeLength = 13;

  constructor() {
    super();
    // Subscribed here because takeUntilDestroyed without an argument, like toObservable below,
    // needs an injection context. The second subscription scrolls only when codes are added: going
    // from one to two does, from two to one doesn't.
    this.texts.controls.portariaType.valueChanges.pipe(takeUntilDestroyed()).subscribe((type) => this.applyKind(type));
    // The row of a new code pushes what comes next out of sight.
    toObservable(this.trackingNumbers)
      .pipe(
        pairwise(),
        filter(([before, codes]) => codes.length > before.length),
        delay(100),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.content().scrollToBottom(300));
  }

  /** The usual kinds have a title that everybody knows. */
  private applyKind(type: string): void {
    const { title, description } = this.texts.controls;
    // A type that isn't listed gives undefined and is handled like OTHER, whose title is empty:
    // the person writes the title.
    const kind = KINDS.find(({ value }) => value === type);
    title.reset(kind?.title);
    description.reset(kind?.description);
    if (kind?.title) {
      // Disabling also takes the title out of the group's `value` and validity, which is why
      // read() asks for the raw value.
      title.disable();
    } else {
      title.enable();
    }
  }

  protected async selectResidences(): Promise<void> {
    const chosen = this.checkedResidences.value;
    const picked = await this.navigation.ask('ResidencePickerModal', { isMultipleSelection: true, residencesToHide: chosen.map(idOf) });
    if (picked) {
      // Adds to the choice: A and B with C picked become A, B, C. The picker is told to hide the
      // units already chosen, which keeps them from coming back twice.
      this.checkedResidences.setValue([...chosen, ...picked]);
    }
  }
}
