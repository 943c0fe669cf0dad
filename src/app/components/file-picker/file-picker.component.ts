import { Component, computed, DestroyRef, inject, input, model, output, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonIcon } from '@app/components/ion-icon';
import { defer, finalize, map, Subscription } from 'rxjs';
import { CameraOptions, choosePicture, PICTURE_SOURCE, preparePicture, UnreadablePicture } from '@app/device/camera';
import { onceOnline } from '@app/device/connection';
import { Files } from '@app/components/files/files';
import { Uploads } from '@app/components/form/uploads';
import { MediaCapture } from '@app/components/media/media-capture';
import { Condo } from '@app/models/condo';
import { File } from '@app/models/file';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { HttpService, UploadInput } from '@app/core/http.service';
import { Sending } from './sending';

class UploadEntry {
  subscription?: Subscription;
  readonly progress = signal(0);
  /** Whether the person knows already, by another upload's failure, that files can't be sent. */
  isTold = false;
}

const TWO_TILES = 180;

/**
 * Adds files to a list, `[(files)]`, and takes them out; each change makes a new list. Hidden, it serves a host's own
 * button by `pickFile`. An `app-form` around it waits for its uploads. To show files alone, take `app-files`.
 */
@Component({
  selector: 'file-picker-component',
  imports: [Files, IonIcon, Sending],
  templateUrl: './file-picker.component.html',
  // The tiles of all files look alike.
  styleUrls: ['../files/files.scss', './file-picker.component.scss'],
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
  readonly files = model<File[]>([]);
  /** The list holds the last uploaded file and no other. */
  readonly useSingleFile = input<Single>(false as Single);
  /** The service cuts a picture to the face in it. */
  readonly faceCrop = input(false);
  readonly condo = input<Condo | null>();
  readonly customOptions = input<CameraOptions>();

  readonly onUploadStarted = output<void>();
  /** The whole list, or the one file with `useSingleFile`; nothing after a failure. */
  readonly onUploadCompleted = output<(false extends Single ? File[] : File) | undefined>();

  private readonly uploads = signal(0);
  /** Whether any upload is on its way, cancelled ones aside. */
  readonly isUploading = computed(() => this.uploads() > 0);
  private readonly form = inject(Uploads, { optional: true });
  protected readonly uploadingFiles = signal<UploadEntry[]>([]);
  private readonly strip = viewChild.required(Files);
  private readonly http = inject(HttpService);
  private readonly dialogs = inject(Dialogs);
  private readonly mediaCapture = inject(MediaCapture);
  private readonly destroyRef = inject(DestroyRef);

  pickFile(): void {
    void this.clickGetFile();
  }

  async clickGetFile(): Promise<void> {
    const buttons: SheetButton[] = [
      { text: 'Do arquivo', icon: 'images-outline', handler: () => void this.getPictureFrom(PICTURE_SOURCE.SAVED_PHOTO_ALBUM) },
    ];
    if (this.onlyImage() || this.pickPhoto()) {
      buttons.push({ text: 'Foto da câmera', icon: 'camera-outline', handler: () => void this.takePhoto() });
    }
    if (!this.onlyImage() && this.pickVideo()) {
      buttons.push({
        text: 'Vídeo da camera',
        icon: 'videocam-outline',
        handler: () => void this.capture(this.mediaCapture.captureVideo()),
      });
    }
    if (!this.onlyImage() && this.pickAudio()) {
      buttons.push({ text: 'Gravar aúdio', icon: 'mic-outline', handler: () => void this.capture(this.mediaCapture.captureAudio()) });
    }
    await this.dialogs.sheet({ title: 'Escolher arquivo', buttons });
  }

  async getPictureFrom(sourceType: number): Promise<void> {
    const options = { ...this.customOptions(), sourceType, onlyPictures: this.onlyImage() };
    const file = await choosePicture(options);
    if (file?.size) {
      this.uploadFile(preparePicture(file, options));
    } else if (file) {
      await this.dialogs.alert({
        subTitle: 'Não foi possível achar o arquivo selecionado',
        message:
          'Este problema pode acontecer ao selecionar arquivos de um armazenamento externo. Mova o arquivo para o armazenamento do seu dispositivo e tente novamente',
        buttons: ['Ok'],
      });
    }
  }

  addFile(file: File): void {
    this.files.update((files) => (this.useSingleFile() ? [file] : [...files, file]));
  }

  removeFile(position = this.files().length - 1): void {
    this.files.update((files) => files.filter((_, index) => index !== position));
  }

  /** Starts an upload. It counts at once, also while the picture is being prepared: a form sent meanwhile would go without it. */
  uploadFile(picked: UploadInput | Promise<UploadInput>): void {
    if (this.destroyRef.destroyed) {
      return;
    }
    this.onUploadStarted.emit();
    this.countUploads(1);
    const entry = new UploadEntry();
    this.uploadingFiles.update((entries) => [...entries, entry]);
    this.scrollOn(100);
    const send = () => this.http.uploadFile(picked, (event) => this.showProgress(entry, event), this.faceCrop(), this.condo()?._id ?? '');
    // A photo taken in a cellar can't be taken again: it waits for a connection.
    entry.subscription = defer(send)
      .pipe(
        onceOnline(),
        map(requireFile),
        finalize(() => this.countUploads(-1)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({ next: (file) => this.finish(entry, file), error: (error) => this.fail(entry, error) });
  }

  cancelUpload(entry: UploadEntry, position: number): void {
    if (!entry.subscription) {
      return;
    }
    entry.subscription.unsubscribe();
    this.uploadingFiles.update((entries) => entries.filter((_, index) => index !== position));
  }

  cancelUploads(): void {
    this.uploadingFiles().forEach(({ subscription }) => subscription?.unsubscribe());
    this.uploadingFiles.set([]);
  }

  private async takePhoto(): Promise<void> {
    const options = { sourceType: PICTURE_SOURCE.CAMERA, onlyPictures: this.onlyImage() };
    const photo = await choosePicture(options);
    if (photo?.size) {
      const name = `${new Date().toISOString()}.jpeg`;
      this.uploadFile(preparePicture(photo, options).then((fullPath) => [{ name, fullPath, type: 'jpeg' }]));
    }
  }

  private async capture(clip: ReturnType<MediaCapture['captureVideo']>): Promise<void> {
    const recorded = await clip;
    if (recorded) {
      this.uploadFile(recorded);
    }
  }

  private countUploads(change: 1 | -1): void {
    for (const count of [this.uploads, this.form?.running]) {
      count?.update((running) => running + change);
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
  private fail({ isTold }: UploadEntry, error: unknown): void {
    console.warn('Upload failed', error);
    const waiting = this.uploadingFiles();
    this.uploadingFiles.set([]);
    if (error instanceof UnreadablePicture) {
      this.tell('Não foi possível abrir esta imagem. Escolha outra.');
    } else if (!isTold) {
      // A lost connection ends all uploads: one message is enough.
      waiting.forEach((entry) => (entry.isTold = true));
      this.tell('Falha ao enviar arquivo, tente novamente.');
    }
    this.onUploadCompleted.emit(undefined);
  }

  private tell(message: string): void {
    void this.dialogs.alert({ title: 'Erro', message, buttons: ['Ok'] });
  }

  private scrollOn(delay: number): void {
    setTimeout(() => this.strip().scrollBy(TWO_TILES), delay);
  }
}

/** An upload without a record has left nothing that could be shown or sent on. */
function requireFile(file: File | undefined): File {
  if (!file) {
    throw new Error('The service kept no file');
  }
  return file;
}
