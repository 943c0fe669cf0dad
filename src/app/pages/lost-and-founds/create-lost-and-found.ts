/*
 * Shows a form for a found object and saves it as a new entry or as a change to the one passed in.
 * The controls and the picture are filled first and only then is the draft started; the save
 * action later hands that draft to the service. The result is put together from the form and the
 * saved entry, and the page closes with it, so that the opener can update its list without loading
 * it again.
 */
import { Component, inject, input, OnInit, signal } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { map } from 'rxjs';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { DateField } from '@app/components/form/date-field';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { textControl } from '@app/components/form/text-control';
import { SeparatorComponent } from '@app/components/separator/separator.component';
import { Action } from '@app/core/actions';
import { injectToday, onNewDay } from '@app/core/clock';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { File } from '@app/models/file';
import { LostAndFound } from '@app/models/lost-and-found';
import { LostAndFoundService } from '@app/services/lost-and-found.service';
import dayjs from '@app/util/dayjs';
import { DAY, dayAtTimeOf } from '@app/util/dates';

/** Registers an object that was found, or changes its entry, and closes with it. */
@Component({
  selector: 'create-lost-and-found',
  imports: [DateField, Field, FilePickerComponent, FormPage, SeparatorComponent],
  template: `
    @let fields = form.controls;
    <app-form-page
      [title]="(lostAndFound() ? 'Atualizar' : 'Adicionar') + ' objeto'"
      [button]="lostAndFound() ? 'Salvar' : 'Adicionar'"
      [group]="form"
      [action]="saving"
      (saved)="page.close({ lostAndFound: $event })"
    >
      <app-field label="Título" placeholder="Insira o nome do objeto perdido" errors="* Título é obrigatório" [control]="fields.title" />
      <app-date-field
        label="Data de identificação"
        placeholder="Selecione a data de identificação"
        errors="* Data de identificação é obrigatório"
        [max]="today()"
        [control]="fields.foundAt"
      />
      <app-field
        label="Local de identificação"
        placeholder="Ex: Saguão, próximo ao elevador, etc..."
        errors="* Local de identificação é obrigatório"
        [control]="fields.local"
      />
      <separator />
      <file-picker-component [onlyImage]="true" [useSingleFile]="true" [useFileViewer]="true" [condo]="condo" [(files)]="picture" />
    </app-form-page>
  `,
})
export class CreateLostAndFound implements OnInit {
  readonly lostAndFound = input<LostAndFound>();
  readonly page = injectPage<{ lostAndFound: LostAndFound }>();

  private readonly lostAndFoundService = inject(LostAndFoundService);
  /**
   * Taken once, so that the starting day of a new entry and the time handed to dayAtTimeOf come
   * from the same moment.
   */
  private readonly opened = new Date().toISOString();
  protected readonly condo = injectCondo();

  protected readonly today = injectToday();
  protected readonly form = new FormGroup({
    title: textControl(Validators.required),
    foundAt: textControl(Validators.required),
    local: textControl(Validators.required),
  });
  protected readonly picture = signal<File[]>([]);

  /**
   * An entry being edited passes its own foundAt as the source of the time, a new one the moment
   * of opening. The picture goes as its id alone, and as undefined when none is chosen.
   */
  private readonly draft = new Draft(() => {
    const { foundAt, ...texts } = this.form.getRawValue();
    // Only the day is picked.
    return { ...texts, foundAt: dayAtTimeOf(foundAt, this.lostAndFound()?.foundAt ?? this.opened), picture: this.picture()[0]?._id };
  });

  protected readonly saving: Action<LostAndFound> = {
    loading: 'Criando...',
    request: () => {
      const object = this.lostAndFound();
      // The list needs the whole picture and not just the id that the draft sends. An empty File
      // takes the place of a missing one, because the card reads picture.url without checking for
      // null.
      const shown = { ...this.draft.read(), picture: this.picture()[0] ?? new File() };
      if (!object) {
        const created = this.lostAndFoundService.createLostAndFound(this.condo._id, this.draft);
        // Only the id is taken from the answer; the rest is what the form shows. The status is set
        // here because the form has no control for it.
        return created.pipe(map(({ _id }) => ({ ...shown, _id, status: 'PENDING' })));
      }
      // What was edited is spread last and wins, while the status and other fields of the entry
      // stay as they were.
      return this.lostAndFoundService.updateLostAndFound(this.condo._id, object._id, this.draft).pipe(map(() => ({ ...object, ...shown })));
    },
    failure: { message: 'Não foi possível registrar este objeto, verifique sua conexão e tente novmente' },
  };

  constructor() {
    // Whoever leaves the form open overnight hasn't picked yesterday.
    onNewDay((today, former) => {
      const { foundAt } = this.form.controls;
      // A new entry still showing the 5th moves on to the 6th at midnight. If the 3rd was picked,
      // it differs from the former day and stays, and so does the day of an existing entry.
      if (!this.lostAndFound() && foundAt.value === former) {
        foundAt.setValue(today);
      }
    });
  }

  ngOnInit(): void {
    const object = this.lostAndFound();
    // The day has to follow the spread, to replace the stored moment with the format that the
    // control holds. For a new entry the spread adds nothing, and patchValue passes over fields
    // that have no control.
    this.form.patchValue({ ...object, foundAt: dayjs(object?.foundAt ?? this.opened).format(DAY) });
    // A picture without an id is only a placeholder, so the picker then starts empty.
    if (object?.picture._id) {
      this.picture.set([object.picture]);
    }
    // Stands last, so that the draft starts from the filled form and picture and not from empty
    // ones.
    this.draft.start();
  }
}
