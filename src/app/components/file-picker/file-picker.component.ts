import { ChangeDetectorRef, Component, DestroyRef, ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonIcon } from '@app/components/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { finalize, map, Subscription } from 'rxjs';
import { safeAddress } from '@app/device/browser';
import { CameraOptions, getPicture, PICTURE_SOURCE } from '@app/device/camera';
import { MediaCapture } from '@app/components/media/media-capture';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { Condo } from '@app/models/condo';
import { File } from '@app/models/file';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { HttpService, UploadInput } from '@app/core/http.service';
import { Navigation } from '@app/core/navigation';

class UploadEntry {
  subscription?: Subscription;
  readonly progress = signal(0);
}

const TWO_TILES = 180;

/**
 * A strip of attached files. It shares the host's very list and changes it in place; after each change it marks
 * itself and its hosts for a redraw, so both show the same.
 */
@Component({
  selector: 'file-picker-component',
  imports: [IonIcon, IonSpinner],
  templateUrl: './file-picker.component.html',
  styleUrl: './file-picker.component.scss',
})
export class FilePickerComponent<Single extends boolean = false> {
  readonly pickVideo = input(true);
  readonly pickPhoto = input(true);
  readonly pickAudio = input(true);
  /** Only the album and the camera's photos are on offer. */
  readonly onlyImage = input(false);
  readonly useFileViewer = input(false);
  readonly canRemoveFile = input(true);
  readonly canAddFile = input(true);
  readonly files = input<File[]>([]);
  /** The list holds the last uploaded file and no other. */
  readonly useSingleFile = input<Single>(false as Single);
  /** The service cuts a picture to the face in it. */
  readonly faceCrop = input(false);
  readonly condo = input<Condo | null>();
  readonly customOptions = input<CameraOptions>();

  readonly onUploadStarted = output<void>();
  /** The whole list, or the one file with `useSingleFile`; nothing after a failure. */
  readonly onUploadCompleted = output<(false extends Single ? File[] : File) | undefined>();
  /** Whether any upload is on its way, cancelled ones aside: hosts that save must wait meanwhile. */
  readonly uploadingChange = output<boolean>();

  private uploads = 0;
  protected readonly uploadingFiles = signal<UploadEntry[]>([]);
  protected readonly linkOf = safeAddress;
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private readonly http = inject(HttpService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly mediaCapture = inject(MediaCapture);
  private readonly photoViewer = inject(PhotoViewer);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly destroyRef = inject(DestroyRef);

  pickFile(): void {
    void this.clickGetFile();
  }

  async clickGetFile(): Promise<void> {
    const buttons: SheetButton[] = [
      { text: 'Do arquivo', icon: 'images', handler: () => void this.getPictureFrom(PICTURE_SOURCE.SAVED_PHOTO_ALBUM) },
    ];
    if (this.onlyImage() || this.pickPhoto()) {
      buttons.push({ text: 'Foto da câmera', icon: 'camera', handler: () => void this.takePhoto() });
    }
    if (!this.onlyImage() && this.pickVideo()) {
      buttons.push({ text: 'Vídeo da camera', icon: 'videocam', handler: () => void this.capture(this.mediaCapture.captureVideo()) });
    }
    if (!this.onlyImage() && this.pickAudio()) {
      buttons.push({ text: 'Gravar aúdio', icon: 'mic', handler: () => void this.capture(this.mediaCapture.captureAudio()) });
    }
    await this.dialogs.sheet({ title: 'Escolher arquivo', buttons });
  }

  async getPictureFrom(sourceType: number): Promise<void> {
    const address = await getPicture({ ...this.customOptions(), sourceType, onlyPictures: this.onlyImage() });
    if (address) {
      this.uploadFile(address);
    } else if (address === '') {
      await this.dialogs.alert({
        subTitle: 'Não foi possível achar o arquivo selecionado',
        message:
          'Este problema pode acontecer ao selecionar arquivos de um armazenamento externo. Mova o arquivo para o armazenamento do seu dispositivo e tente novamente',
        buttons: ['Ok'],
      });
    }
  }

  addFile(file: File): void {
    const files = this.files();
    if (this.useSingleFile()) {
      files.length = 0;
    }
    files.push(file);
    this.changes.markForCheck();
  }

  removeFile(position = this.files().length - 1): void {
    this.files().splice(position, 1);
    this.changes.markForCheck();
  }

  uploadFile(picked: UploadInput): void {
    if (this.destroyRef.destroyed) {
      return;
    }
    this.onUploadStarted.emit();
    this.countUploads(1);
    const entry = new UploadEntry();
    this.uploadingFiles.update((entries) => [...entries, entry]);
    this.scrollOn(100);
    entry.subscription = this.http
      .uploadFile(picked, (event) => this.showProgress(entry, event), this.faceCrop(), this.condo()?._id ?? '')
      .pipe(
        map(requireFile),
        finalize(() => this.countUploads(-1)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({ next: (file) => this.finish(entry, file), error: (error) => this.fail(error) });
  }

  cancelUpload(entry: UploadEntry, position: number): void {
    if (!entry.subscription) {
      return;
    }
    entry.subscription.unsubscribe();
    this.uploadingFiles.update((entries) => entries.filter((_, index) => index !== position));
  }

  showFileViewer(file: File): void {
    if (!this.useFileViewer()) {
      return;
    }
    if (file.isImage()) {
      void this.photoViewer.show(file.url);
    } else {
      void this.navigation.openModal('MediaPlayerPage', { file });
    }
  }

  private async takePhoto(): Promise<void> {
    const fullPath = await getPicture({ sourceType: PICTURE_SOURCE.CAMERA });
    if (fullPath) {
      this.uploadFile([{ name: `${new Date().toISOString()}.jpeg`, fullPath, type: 'jpeg' }]);
    }
  }

  private async capture(clip: ReturnType<MediaCapture['captureVideo']>): Promise<void> {
    const recorded = await clip;
    if (recorded) {
      this.uploadFile(recorded);
    }
  }

  private countUploads(change: 1 | -1): void {
    const before = this.uploads > 0;
    this.uploads += change;
    if (before !== this.uploads > 0 && !this.destroyRef.destroyed) {
      this.uploadingChange.emit(!before);
    }
  }

  private showProgress(entry: UploadEntry, { lengthComputable, loaded, total }: ProgressEvent): void {
    if (lengthComputable) {
      entry.progress.set(Math.round((loaded / total) * 100));
    }
  }

  private finish(entry: UploadEntry, file: File): void {
    this.uploadingFiles.update((entries) => (this.useSingleFile() ? [] : entries.filter((other) => other !== entry)));
    this.addFile(file);
    if (!this.uploadingFiles().length) {
      const result = this.useSingleFile() ? this.files()[0] : this.files();
      this.onUploadCompleted.emit(result as false extends Single ? File[] : File);
    }
    this.scrollOn(1000);
  }

  /** Ends the waiting for all uploads; the files of those that still succeed are added as they come. */
  private fail(error: unknown): void {
    console.warn('Upload failed', error);
    this.uploadingFiles.set([]);
    void this.dialogs.alert({ title: 'Erro', message: 'Falha ao enviar arquivo, tente novamente.', buttons: ['Ok'] });
    this.onUploadCompleted.emit(undefined);
  }

  private scrollOn(delay: number): void {
    setTimeout(() => this.strip().nativeElement.scrollBy?.({ left: TWO_TILES, behavior: 'smooth' }), delay);
  }
}

/** An upload without a record has left nothing that could be shown or sent on. */
function requireFile(file: File | undefined): File {
  if (!file) {
    throw new Error('The service kept no file');
  }
  return file;
}
