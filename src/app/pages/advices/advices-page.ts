import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Observable } from 'rxjs';
import { FeedFrame } from '../../components/feed/feed-frame';
import { LikeButton } from '../../components/feed/like-button';
import { PostButton } from '../../components/feed/post-button';
import { PostHead } from '../../components/feed/post-head';
import { FilePickerComponent } from '../../components/file-picker/file-picker.component';
import { Header } from '../../components/header/header';
import { WhileNear } from '../../components/list/while-near';
import { RichText } from '../../components/rich-text/rich-text';
import { Notification } from '../../models/notification';
import { AdviceOccurrence, isManager } from '../../models/occurrence';
import { Actions } from '../../services/actions';
import { Dialogs, SheetButton } from '../../services/dialogs';
import { Feed } from '../../services/feed';
import { Navigation } from '../../services/navigation';
import { NotificationBadges } from '../../services/notification-badges';
import { OccurrenceService } from '../../services/occurrence.service';
import { SessionService } from '../../services/session.service';
import { UtilService } from '../../services/util.service';

/** The notices of the default condo, for everybody in it. */
@Component({
  selector: 'page-advices',
  imports: [FeedFrame, FilePickerComponent, Header, IonButton, IonCard, IonContent, IonIcon, LikeButton, PostButton, PostHead, RichText, WhileNear],
  templateUrl: './advices-page.html',
  styleUrl: './advices-page.scss',
})
export class AdvicesPage {
  readonly notifications = input<Notification[]>([]);

  protected readonly feed = new Feed<AdviceOccurrence>({
    type: 'ADVICE',
    populate: [
      { path: 'pictures', select: 'url thumbnail type format name videoThumbnail' },
      '_comments',
      { path: 'createdBy', select: 'firstName lastName picture', populate: [{ path: 'picture', select: 'url thumbnail type format name' }] },
    ],
  });
  protected readonly badges = new NotificationBadges(this.notifications, this.feed.list);
  protected readonly condo = this.feed.condo;
  private readonly user = inject(SessionService).user!;
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation: Navigation = inject(Navigation);
  private readonly occurrences = inject(OccurrenceService);
  private readonly isIos = inject(UtilService).isIosPlatform();

  ionViewWillEnter(): void {
    void this.feed.load();
  }

  protected hasAction(notice: AdviceOccurrence): boolean {
    return notice.canEdit(this.user);
  }

  protected canCommentOnOccurrence(notice: AdviceOccurrence): boolean {
    return isManager(this.user) || !this.isBlocked(notice);
  }

  protected getCommentColor(notice: AdviceOccurrence): string {
    return isManager(this.user) && this.isBlocked(notice) ? '#fda4a4' : '#90949c';
  }

  protected showActionSheet(notice: AdviceOccurrence): void {
    const buttons: SheetButton[] = [];
    if (notice.canEdit(this.user)) {
      buttons.push({ text: 'Editar', icon: 'create', handler: () => this.editOccurrence(notice) });
    }
    if (notice.canDelete(this.user)) {
      buttons.push({ text: 'Apagar', icon: 'trash', role: 'destructive', handler: () => void this.deleteOccurrence(notice) });
    }
    if (isManager(this.user)) {
      buttons.push(
        this.isBlocked(notice)
          ? { text: 'Liberar comentários', icon: 'chatbubbles', handler: () => void this.enableCommentsOnOccurrence(notice) }
          : { text: 'Bloquear comentários', icon: 'remove-circle', handler: () => void this.disableCommentsOnOccurrence(notice) },
      );
    }
    void this.dialogs.sheet({ buttons: [...buttons, { text: 'Cancelar', icon: this.isIos ? undefined : 'close', role: 'cancel' }] });
  }

  protected showCommentModal(notice: AdviceOccurrence): void {
    void this.navigation.openModal('CommentModalPage', { occurrence: notice, condoId: this.condo._id });
  }

  private editOccurrence(notice: AdviceOccurrence): void {
    void this.navigation.push('AdviceOccurrencePage', { occurrence: notice });
  }

  private async deleteOccurrence(notice: AdviceOccurrence): Promise<void> {
    const isDone = await this.change(notice, {
      title: 'Apagar aviso',
      yes: 'Apagar',
      verb: 'apagar este aviso',
      failed: 'apagar o aviso',
      loading: 'Apagando...',
      request: (condoId, id) => this.occurrences.deleteOccurrence(condoId, id),
    });
    if (isDone) {
      this.feed.list.remove(notice._id);
    }
  }

  private async enableCommentsOnOccurrence(notice: AdviceOccurrence): Promise<void> {
    const isDone = await this.change(notice, {
      title: 'Liberar comentários',
      yes: 'Liberar',
      verb: 'liberar os comentários neste aviso',
      failed: 'liberar os comentários',
      loading: 'Liberando comentários...',
      request: (condoId, id) => this.occurrences.enableCommentsOnOccurrence(condoId, id),
    });
    if (isDone) {
      notice.params = { commentsModeration: 'NONE' };
    }
  }

  private async disableCommentsOnOccurrence(notice: AdviceOccurrence): Promise<void> {
    const isDone = await this.change(notice, {
      title: 'Bloquear comentários',
      yes: 'Bloquear',
      verb: 'bloquear os comentários neste aviso',
      failed: 'bloquear os comentários',
      loading: 'Bloqueando comentários...',
      request: (condoId, id) => this.occurrences.disableCommentsOnOccurrence(condoId, id),
    });
    if (isDone) {
      notice.params = { commentsModeration: 'REQUIRED' };
      void this.dialogs.toast('Comentários bloqueados', 2000);
    }
  }

  private async change(
    notice: AdviceOccurrence,
    { title, yes, verb, failed, loading, request }: { title: string; yes: string; verb: string; failed: string; loading: string; request: (condoId: string, id: string) => Observable<unknown> },
  ): Promise<boolean> {
    const { done } = await this.actions.run({
      confirm: { title, message: `Deseja realmente ${verb}?`, no: 'Cancelar', yes },
      loading,
      request: () => request(this.condo._id, notice._id),
      failure: () => ({ title: 'Erro', message: `Não foi possível ${failed}, tente novamente` }),
    });
    return done;
  }

  /** A notice without a mode of its own follows the condo's. */
  private isBlocked({ params }: AdviceOccurrence): boolean {
    const own = params['commentsModeration'];
    return (own && own !== 'CONDO_DEFAULT' ? own : this.condo.params?.['commentsModeration']) === 'REQUIRED';
  }
}
