/*
 * Shows the conversation about one occurrence and lets the person write, edit and delete comments
 * in it. The thread holds the loaded comments and is caught up when a change event concerns this
 * occurrence. Sending and deleting go through Actions, and the thread and the occurrence's own
 * list and total are touched only once the request is done. The occurrence is the object that the
 * opener passed in, and it is changed in place. While the page exists, its id stands in the push
 * service as the open thread.
 */
import { Component, computed, inject, input, OnDestroy, OnInit, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonIcon } from '@app/components/ion-icon';
import { AuthorButton } from '@app/components/feed/author-button';
import { Composer } from '@app/components/composer/composer';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { Files } from '@app/components/files/files';
import { Header } from '@app/components/header/header';
import { TimelineFrame } from '@app/components/list/timeline-frame';
import { PlainText } from '@app/components/rich-text/plain-text';
import { hideKeyboard } from '@app/device/keyboard';
import { isIos } from '@app/device/platform';
import { vibrate } from '@app/device/vibration';
import { FaceDirective } from '@app/directives/face.directive';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { Draft } from '@app/core/draft';
import { Comment } from '@app/models/comment';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { Occurrence } from '@app/models/occurrence';
import { User } from '@app/models/user';
import { TimeAgoPipe } from '@app/pipes/time-ago.pipe';
import { Actions } from '@app/core/actions';
import { CommentService } from '@app/services/comment.service';
import { readWhileOpen } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { onChange } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { OnceInThread } from '@app/core/once';
import { SessionService } from '@app/core/session.service';
import { Timeline } from '@app/core/timeline';

const FILE = 'url publicId format type thumbnail';
const AUTHOR = {
  path: 'createdBy',
  select: 'firstName lastName residencesUser residencesVoter picture',
  populate: [
    { path: 'picture', select: FILE },
    { path: 'residencesUser', select: 'identification' },
    { path: 'residencesVoter', select: 'identification' },
  ],
};

/** What people write about one occurrence. The opener's own record takes in each comment that is added or deleted. */
@Component({
  selector: 'page-comment',
  imports: [
    AuthorButton,
    Composer,
    FaceDirective,
    FilePickerComponent,
    Files,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonSpinner,
    LongPressDirective,
    PlainText,
    TimeAgoPipe,
    TimelineFrame,
  ],
  templateUrl: './comment-modal-page.html',
  styleUrls: ['../../../components/list/messages.scss', './comment-modal-page.scss'],
})
export class CommentModalPage implements OnInit, OnDestroy {
  readonly occurrence = input.required<Occurrence>();
  readonly condoId = input.required<string>();
  readonly enableCommentFiles = input(false);
  /** For those who see the record itself nowhere else. */
  readonly showsNotice = input(false);

  private readonly actions = inject(Actions);
  private readonly comments = inject(CommentService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  protected readonly isIos = isIos();

  private readonly push = inject(PushNotificationService);
  private readonly user = inject(SessionService).user!;
  protected readonly condo = injectCondo();
  protected readonly title = computed(() =>
    this.occurrence().isAdviceType() || this.occurrence().isVotingType() ? 'Comentários' : 'Mensagens',
  );
  /**
   * Gate and private occurrences show 0, whatever their list of likers holds.
   */
  protected readonly likes = computed(() => {
    const one = this.occurrence();
    return one.isGateType() || one.isPrivateType() ? 0 : one.likers.length;
  });

  /**
   * The inputs are read at each request, not when the field is set up, where required inputs have
   * no value yet. Pages come newest first, and pictures are asked for only where comments may have
   * files.
   */
  protected readonly thread = new Timeline<Comment>((page, limit) =>
    this.comments.getCommentsFromOccurrence(this.condoId(), this.occurrence()._id, {
      $populate: this.enableCommentFiles() ? [AUTHOR, { path: 'pictures', select: FILE }] : [AUTHOR],
      $sort: '-createdAt',
      $limit: limit,
      $page: page,
    }),
  );
  private readonly frame = viewChild.required(TimelineFrame);

  protected readonly text = signal('');
  protected readonly files = signal<File[]>([]);
  protected readonly addingFiles = signal(false);
  protected readonly isSending = signal(false);
  /** On its way out. */
  protected readonly leaving = signal<Comment | undefined>(undefined);
  /**
   * Has to stand below the thread and the text, since fields are initialised from top to bottom.
   */
  private readonly once = new OnceInThread(this.thread.entries, this.text);
  private readonly composer = viewChild.required(Composer);

  constructor() {
    // An event without ids may concern every record, so it counts as a change here, too.
    onChange(['POST-CHANGED', 'GATE-RECORD-CHANGED'], (ids) => (!ids || ids.has(this.occurrence()._id)) && void this.thread.catchUp());
    readWhileOpen(() =>
      this.push.allNotifications.filter((one) => one.isNewCommentNotification() && idOf(one.occurrence) === this.occurrence()._id),
    );
  }

  ngOnInit(): void {
    // Set here and not in the constructor, because the required input has its value only by now.
    this.push.openThread = this.occurrence()._id;
    void this.load();
  }

  ngOnDestroy(): void {
    // Without this, the thread would still count as open after the page is gone.
    this.push.openThread = undefined;
  }

  ionViewDidEnter(): void {
    void this.composer().focus();
  }

  ionViewWillLeave(): void {
    hideKeyboard();
  }

  private async load(): Promise<void> {
    // The message is for a thread that already shows comments; with an empty one, no dialog is
    // opened here.
    if (!(await this.thread.load()) && this.thread.entries().length) {
      void this.dialogs.failure('Erro ao sincronizar com o servidor');
    }
  }

  /**
   * An arrow field keeps its this when it is handed on as a value.
   */
  protected readonly refresh = async (): Promise<void> => {
    const loading = this.dialogs.loading('Atualizando...');
    const { status } = this.thread;
    this.thread.entries.set([]);
    // An emptied list that counts as loaded would say that there are no messages.
    status.setAsRefreshing();
    if (await this.thread.refresh()) {
      this.frame().toEnd();
    } else {
      // The list was emptied above, but comments may stand in it again although the refresh
      // failed. They stay visible, with a message; an empty list gets the error state instead.
      if (this.thread.entries().length) {
        status.setAsSuccess();
        void this.dialogs.failure('Não foi possível atualizar os comentários.');
      } else {
        status.setAsError();
      }
    }
    // Reached on both outcomes, so the loading sign does not stay behind after a failed refresh.
    await loading.dismiss();
  };

  protected async send(): Promise<void> {
    const description = this.text();
    // The text is what makes a comment: files alone are not sent. The second check stops another
    // tap while the first request is still on its way.
    if (!description || this.isSending()) {
      return;
    }
    this.isSending.set(true);
    const one = this.occurrence();
    // Fixed before the request, so what is sent, what is marked as answered and what is shown
    // afterwards are the same. Pictures are left out altogether where files are not enabled.
    const body = { description, ...(this.enableCommentFiles() ? { pictures: this.files() } : {}) };
    const outcome = await this.actions.run({
      request: () => this.comments.createComment(this.condoId(), one._id, new Draft(() => body, this.once)),
      failure: 'Não foi possível enviar seu comentário, verifique sua conexão...',
      failureDuration: 4000,
    });
    if (outcome.done) {
      // Told at once, with the very body that was sent, before the new comment enters the thread
      // and the text is emptied.
      this.once.answered(body);
      // The time of the device stands in when the answer carries none.
      const { _id, createdAt = new Date().toISOString() } = outcome.value;
      const comment = new Comment({ ...body, _id, createdAt, createdBy: this.user });
      // The opener's record gets a new array, not a push into the old one. The total is a number
      // of its own and has to be raised along with it.
      one.comments = [...one.comments, comment];
      one.commentsTotal++;
      this.thread.add(comment);
      this.frame().toEnd();
      // Emptied only after success, so a failed comment can be sent again without typing it anew.
      this.files.set([]);
      this.text.set('');
    }
    // Runs after a failure as well; otherwise the check at the top would block each later attempt.
    this.isSending.set(false);
    await this.composer().focus();
  }

  /**
   * The vibration answers a press on whichever comment, but the sheet opens only for the person's
   * own ones.
   */
  protected readonly press = (comment: Comment): void => {
    vibrate(100);
    if (comment.createdBy?._id === this.user._id) {
      void this.dialogs.sheet({
        buttons: [
          { text: 'Editar', icon: 'create-outline', handler: () => void this.edit(comment) },
          { text: 'Apagar', icon: 'trash-outline', role: 'destructive', handler: () => void this.remove(comment) },
        ],
        cancel: 'Fechar',
      });
    }
  };

  private async edit(comment: Comment): Promise<void> {
    const update = await this.navigation.openModal('EditCommentComponent', { comment, occurrence: this.occurrence(), condo: this.condo });
    if (update) {
      // Changes the comment object itself, which is the one that was pressed in the list. A modal
      // closed without an answer changes nothing.
      comment.description = update.description;
      comment.pictures = update.pictures;
    }
  }

  private async remove(comment: Comment): Promise<void> {
    const one = this.occurrence();
    const outcome = await this.actions.run({
      confirm: { title: 'Apagar comentário', message: 'Deseja apagar o comentário?', no: 'Cancelar', yes: 'Apagar', destructive: true },
      request: () => {
        // Marked as the request starts and not before run is called, so the mark does not depend
        // on a question that may be answered with no.
        this.leaving.set(comment);
        return this.comments.deleteComment(this.condoId(), one._id, comment._id);
      },
      failure: 'Não foi possível apagar seu comentário, verifique sua conexão...',
      failureDuration: 3000,
    });
    // Taken off whatever the outcome, so a comment that could not be deleted looks normal again.
    this.leaving.set(undefined);
    if (outcome.done) {
      this.thread.remove(comment);
      // Compared by id, since the occurrence may hold another object for the same comment than the
      // thread does.
      one.comments = one.comments.filter(({ _id }) => _id !== comment._id);
      // Stays at 0 if the total was already 0, instead of falling to -1.
      one.commentsTotal = Math.max(0, one.commentsTotal - 1);
    }
  }

  protected showLikers(): void {
    void this.navigation.openModal('LikersModal', { occurrenceId: this.occurrence()._id });
  }

  /** The unit that the person owns, or else lives in. */
  protected unitOf(author: User | null): string {
    // The first voter residence wins, then the first user residence. A missing author or two empty
    // lists give an empty text, while a unit called 101 gives "- 101".
    const unit = author?.residencesVoter[0] ?? author?.residencesUser[0];
    return unit ? `- ${unit['identification']}` : '';
  }
}
