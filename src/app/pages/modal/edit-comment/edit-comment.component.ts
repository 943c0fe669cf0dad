import { Component, computed, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { FilePickerComponent } from '../../../components/file-picker/file-picker.component';
import { Errors } from '../../../components/form/errors';
import { Header } from '../../../components/header/header';
import { AutosizeDirective } from '../../../directives/autosize.directive';
import { Comment } from '../../../models/comment';
import { Condo } from '../../../models/condo';
import { File } from '../../../models/file';
import { Occurrence } from '../../../models/occurrence';
import { Actions } from '../../../services/actions';
import { CommentService } from '../../../services/comment.service';
import { injectPage } from '../../../services/navigation';
import { SessionService } from '../../../services/session.service';

/** Changes one's own comment, and closes with what was saved. */
@Component({
  selector: 'edit-comment',
  imports: [AutosizeDirective, Errors, FilePickerComponent, Header, IonButton, IonContent, IonFooter, IonIcon, IonTextarea, ReactiveFormsModule],
  templateUrl: './edit-comment.component.html',
  styles: `
    ion-footer {
      padding: var(--app-space-2) var(--app-space-4);
      border-top: 1px solid var(--app-line);
      background: var(--ion-item-background);
    }
  `,
})
export class EditCommentComponent implements OnInit {
  readonly comment = input.required<Comment>();
  readonly occurrence = input.required<Occurrence>();
  /** Where new files go. */
  readonly condo = input<Condo | null>();

  private readonly actions = inject(Actions);
  private readonly comments = inject(CommentService);
  private readonly session = inject(SessionService);
  readonly page = injectPage<Pick<Comment, '_id' | 'description' | 'pictures'>>();

  protected readonly isPrivate = computed(() => this.occurrence().isPrivateType());
  protected readonly kind = computed(() => (this.isPrivate() ? 'Mensagem' : 'Comentário'));
  protected readonly commentDescription = new FormControl('', { nonNullable: true, validators: Validators.required });
  protected readonly commentFiles = signal<File[]>([]);
  protected readonly isUploading = signal(false);
  protected readonly picker = viewChild(FilePickerComponent);

  ngOnInit(): void {
    this.commentDescription.setValue(this.comment().description);
    this.commentFiles.set([...this.comment().pictures]);
  }

  protected async onSubmit(): Promise<void> {
    if (this.commentDescription.invalid) {
      this.commentDescription.markAsTouched();
      return;
    }
    const { _id } = this.comment();
    const body = { description: this.commentDescription.value, pictures: this.commentFiles() };
    const kind = this.kind().toLowerCase();
    const outcome = await this.actions.run({
      loading: `Atualizando ${kind}...`,
      request: () => this.comments.updateComment(this.session.user?.defaultCondo?._id ?? '', this.occurrence()._id, _id, body),
      failure: { message: `Não foi possível editar ${this.isPrivate() ? 'esta' : 'este'} ${kind}, verifique sua conexão e tente novmente` },
    });
    if (outcome.done) {
      await this.page.close({ _id, ...body });
    }
  }
}
