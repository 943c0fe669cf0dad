/*
 * Edits the text and the files of a comment that already exists. ngOnInit copies both out of the
 * comment, the text into a form control and the files into a signal, and the draft reads them
 * together from there. Submitting sends the draft through Actions, and a finished request closes
 * the page with the comment's id and the draft's values.
 */
import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { Attachments } from '@app/components/file-picker/attachments';
import { FormPage } from '@app/components/form/form-page';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { Comment } from '@app/models/comment';
import { Condo } from '@app/models/condo';
import { File } from '@app/models/file';
import { Occurrence } from '@app/models/occurrence';
import { Actions } from '@app/core/actions';
import { CommentService } from '@app/services/comment.service';
import { injectPage } from '@app/core/navigation';

/** Changes one's own comment, and closes with what was saved. */
@Component({
  selector: 'edit-comment',
  imports: [Attachments, FormPage, TextArea],
  templateUrl: './edit-comment.component.html',
})
export class EditCommentComponent implements OnInit {
  readonly comment = input.required<Comment>();
  readonly occurrence = input.required<Occurrence>();
  /** Where new files go. */
  readonly condo = input.required<Condo>();

  private readonly actions = inject(Actions);
  private readonly comments = inject(CommentService);
  readonly page = injectPage<Pick<Comment, '_id' | 'description' | 'pictures'>>();

  protected readonly isPrivate = computed(() => this.occurrence().isPrivateType());
  /**
   * Lower-cased in onSubmit for the messages, where the word also decides between "esta" mensagem
   * and "este" comentário.
   */
  protected readonly kind = computed(() => (this.isPrivate() ? 'Mensagem' : 'Comentário'));
  protected readonly form = new FormGroup({ description: textControl(Validators.required) });
  protected readonly commentFiles = signal<File[]>([]);
  /**
   * The files live outside the form group, so they are added by hand; without that the draft would
   * hold the description alone.
   */
  private readonly draft = new Draft(() => ({ ...this.form.getRawValue(), pictures: this.commentFiles() }));

  ngOnInit(): void {
    this.form.setValue({ description: this.comment().description });
    // A new array, so that adding or removing entries here can't alter the list of the comment
    // that was passed in.
    this.commentFiles.set([...this.comment().pictures]);
    // Started last, when the form and the files already hold the stored comment.
    this.draft.start();
  }

  protected async onSubmit(): Promise<void> {
    const comment = this.comment();
    const kind = this.kind().toLowerCase();
    const outcome = await this.actions.run({
      loading: `Atualizando ${kind}...`,
      request: () => this.comments.updateComment(this.condo()._id, this.occurrence()._id, comment._id, this.draft),
      failure: { message: `Não foi possível editar ${this.isPrivate() ? 'esta' : 'este'} ${kind}, verifique sua conexão e tente novmente` },
    });
    // Any other outcome leaves the page open with what was typed.
    if (outcome.done) {
      await this.page.close({ _id: comment._id, ...this.draft.read() });
    }
  }
}
