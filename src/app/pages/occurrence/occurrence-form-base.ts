import { Directive, inject, input, OnInit, signal } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { idOf, Json } from '@app/models/entity';
import { File } from '@app/models/file';
import { Occurrence, OccurrenceType } from '@app/models/occurrence';
import { Actions, Failure } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { OccurrenceService } from '@app/services/occurrence.service';
import { SessionService } from '@app/core/session.service';

interface SaveTexts {
  /** The toast; without one the form just closes. */
  created?: string;
  /** Stands in where the error has no text of its own. */
  notCreated: string;
  notUpdated: string;
}

const text = () => textControl(Validators.required, Validators.minLength(3));

class PostDraft extends Draft {
  /** The formatted text and what it says go together. */
  protected override compare(formers: readonly object[], record: object, latest?: object): object {
    const changes = super.compare(formers, record, latest);
    return 'descriptionHtml' in changes ? { ...changes, description: (record as Json)['description'] } : changes;
  }
}

/** What all forms of posts share: title, description, attachments, and saving them as a new post or over the old one. */
@Directive()
export abstract class OccurrenceFormBase implements OnInit {
  /** The post to edit; without one the form makes a new one. */
  readonly occurrence = input<Occurrence>();
  readonly page = injectPage<{ occurrence_type: OccurrenceType }>();

  protected readonly user = inject(SessionService).user!;
  protected readonly condo = injectCondo();
  protected readonly title = text();
  protected readonly description = text();
  /** Further controls of a form belong in here too. */
  protected readonly occurrenceForm: FormGroup = new FormGroup({ title: this.title, description: this.description });
  protected readonly attachments = signal<File[]>([]);
  protected isEditingOccurrence = false;
  protected editingOccurrence?: Occurrence;

  private readonly actions = inject(Actions);
  private readonly occurrences = inject(OccurrenceService);

  private readonly draft = new PostDraft(() => this.read());

  abstract onSubmit(): void;
  /** The post as the form has it now. */
  protected abstract read(): Json & { type: OccurrenceType };

  ngOnInit(): void {
    const occurrence = this.occurrence();
    if (occurrence) {
      this.editOccurrence(occurrence);
      this.draft.start();
    }
  }

  protected editOccurrence(occurrence: Occurrence): void {
    this.title.setValue(occurrence.title);
    this.description.setValue(occurrence.description);
    this.attachments.set(occurrence.pictures);
    this.isEditingOccurrence = true;
    this.editingOccurrence = occurrence;
  }

  /** @param plainText what the description says without its formatting, where it has any */
  protected buildOccurence(plainText = ''): Json {
    return {
      title: this.title.value,
      description: plainText || this.description.value,
      ...(plainText && { descriptionHtml: this.description.value }),
      pictures: this.attachments().map(idOf),
    };
  }

  /** Sends the post and closes the form; after a failure everything typed is still there. */
  protected async save(texts: SaveTexts, timeoutOfNew?: number): Promise<void> {
    const { condo, editingOccurrence: edited } = this;
    const failure: Failure = edited
      ? { title: 'Erro', message: texts.notUpdated }
      : { title: 'Problema ao submeter', message: texts.notCreated };
    const { done } = await this.actions.run<unknown>({
      loading: edited ? 'Editando...' : 'Criando...',
      request: () =>
        edited
          ? this.occurrences.updateOcurrence(condo._id, edited._id, this.draft)
          : this.occurrences.createOccurrence(condo._id, this.draft),
      timeout: edited ? undefined : timeoutOfNew,
      success: edited ? undefined : texts.created,
      successDuration: 2500,
      failure,
    });
    if (done) {
      await this.page.close({ occurrence_type: this.read().type });
    }
  }
}
