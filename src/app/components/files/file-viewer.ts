/*
 * Sorts a file by its kind: pictures and clips go to viewers, others are fetched as a Blob and
 * offered to another program. Both ways of fetching run through receive and end in offerToOpen or
 * reportFailure: one covers the screen, the other leaves the page usable beside a toast that can
 * cancel it. Only the latter sets isDownloading, which open reads to turn down a second such
 * download.
 */
import { inject, Injectable } from '@angular/core';
import { filter, firstValueFrom, Observable, tap } from 'rxjs';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { openFile } from '@app/device/file-opener';
import { downloadFile } from '@app/device/file-transfer';
import { File } from '@app/models/file';
import { fileNameOf } from '@app/util/files';
import { percentageOf } from '@app/util/formatters';

/** Opens the file of a record: pictures and clips on the spot, others after a download that tells how far it is. */
@Injectable({ providedIn: 'root' })
export class FileViewer {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly photos = inject(PhotoViewer);
  private isDownloading = false;

  async open(file: File): Promise<void> {
    if (file.isImage()) {
      await this.photos.show(file.url);
    } else if (file.isVideo() || file.isAudio()) {
      await this.navigation.openModal('MediaPlayerPage', { file });
    } else if (this.isDownloading) {
      await this.dialogs.toast('Aguarde o término do download atual', 2500);
    } else {
      await this.downloadAside(file);
    }
  }

  /** Covers the screen until the file is there. */
  async download({ url, name }: File): Promise<void> {
    const loading = this.dialogs.loading('0%');
    // The first Blob ends the stream and a failure becomes undefined, so the cover is dismissed on
    // either outcome before the next dialog comes. An empty Blob still counts as content.
    const content = await firstValueFrom(this.receive(url, loading.say)).catch(() => undefined);
    await loading.dismiss();
    if (content) {
      await this.offerToOpen(content, fileNameOf(name));
    } else {
      this.reportFailure();
    }
  }

  private async downloadAside({ url, name }: File): Promise<void> {
    // Set before the first await, so a second tap while the toast is being made already meets the
    // flag in open.
    this.isDownloading = true;
    const toast = await this.dialogs.toast('0% - Baixando arquivo... ', 0, 'Cancelar');
    const end = () => {
      this.isDownloading = false;
      void toast.dismiss();
    };
    // An empty percentage drops out together with its dash: "40%" gives "40% - Baixando
    // arquivo...", "" gives "Baixando arquivo...".
    const showProgress = (percentage: string) => (toast.message = [percentage, 'Baixando arquivo...'].filter(Boolean).join(' - '));
    const download = this.receive(url, showProgress).subscribe({
      next: (content) => {
        end();
        void this.offerToOpen(content, fileNameOf(name));
      },
      error: () => {
        end();
        this.reportFailure();
      },
    });
    // Goes on after a dismissal by end() too, with nothing left to do. Cancelling unsubscribes, so
    // neither callback can run end() any more and the flag has to be cleared here.
    const { role } = await toast.onDidDismiss();
    if (role === 'cancel') {
      download.unsubscribe();
      this.isDownloading = false;
    }
  }

  private receive(url: string, showProgress: (percentage: string) => void): Observable<Blob> {
    return downloadFile(url).pipe(
      tap((news) => news instanceof Blob || showProgress(percentageOf(news))),
      filter((news) => news instanceof Blob),
    );
  }

  private reportFailure(): void {
    void this.dialogs.alert({
      title: 'Ops...',
      message: 'Não foi possível concluir o download do documento, tente novamente.',
      buttons: ['OK'],
    });
  }

  private async offerToOpen(content: Blob, name: string): Promise<void> {
    const type = await import('@app/models/mime-types').then(
      ({ getMimeTypeFromFileName }) => getMimeTypeFromFileName(name),
      // The line may have gone right after the file: what its service called it does as well.
      () => content.type,
    );
    // The imported model takes the plain name File, so the browser's class is reached through
    // globalThis.
    const file = new globalThis.File([content], name, { type });
    const failed = () =>
      void this.dialogs.alert({
        title: 'Erro ao abirr arquivo',
        message: `Não encontramos nenhum programa que possa abrir o arquivo ${name}.`,
      });
    await this.dialogs.alert({
      title: 'Download conclúido',
      message: 'Deseja abrir o arquivo?',
      buttons: ['Agora não', { text: 'Abrir', handler: () => void openFile(file).catch(failed) }],
    });
  }
}
