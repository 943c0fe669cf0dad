/*
 * Lets people add papers to a residence, open them and remove them, while `documents` itself stays
 * with the parent. Adding runs from the source menu to a file or photo, then to the question for
 * its name, then to an upload and at last to the request that ties the stored file to the
 * residence. Each running upload is an entry in `uploads` until it succeeds, fails or is stopped.
 * The parent hears of a new paper through `added` only after both requests, and of a removed one
 * through `removed`.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { map, Observable, Subscription, switchMap } from 'rxjs';
import { IonIcon } from '@app/components/ion-icon';
import { FileViewer } from '@app/components/files/file-viewer';
import { RecordRow } from '@app/components/record-row/record-row';
import { CapturedFile } from '@app/core/http.service';
import { orFound } from '@app/core/lost-answer';
import { choosePicture, PICTURE_SOURCE, preparePicture } from '@app/device/camera';
import { chooseFile } from '@app/device/file-chooser';
import { registerFile } from '@app/device/file-transfer';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { CondoFileService } from '@app/services/condo-file.service';
import { ResidenceService } from '@app/services/residence.service';
import { percentageOf } from '@app/util/formatters';
import { HouseholdBlock } from './household-block';
import { HouseholdList } from './household-list';

/**
 * One upload under way. `progress` holds a formatted text rather than a number, and `subscription`
 * is what `stop` needs to break it off.
 */
class Upload {
  readonly progress = signal('');
  subscription?: Subscription;

  constructor(readonly name: string) {}
}

/** The papers of a residence, each under the name that people gave it. */
@Component({
  selector: 'app-residence-documents-list',
  imports: [HouseholdList, IonButton, IonIcon, IonSpinner, RecordRow],
  templateUrl: './residence-documents-list.component.html',
  styleUrl: './residence-documents-list.component.scss',
})
export class ResidenceDocumentsListComponent extends HouseholdBlock {
  readonly documents = input<readonly File[]>([]);
  readonly added = output<File>();
  readonly removed = output<File>();

  private readonly condoFileService = inject(CondoFileService);
  private readonly residenceService = inject(ResidenceService);
  protected readonly viewer = inject(FileViewer);
  protected readonly uploads = signal<readonly Upload[]>([]);

  protected async pickFile(): Promise<void> {
    await this.dialogs.sheet({
      title: 'Escolher arquivo',
      buttons: [
        { text: 'Do arquivo', icon: 'images-outline', handler: () => void this.chooseDocument() },
        { text: 'Foto da câmera', icon: 'camera-outline', handler: () => void this.takePhoto() },
      ],
    });
  }

  private async chooseDocument(): Promise<void> {
    const file = await chooseFile({ accept: '' });
    if (file) {
      await this.askFileTag({ fullPath: registerFile(file, file.name), name: file.name, type: file.type }, this.condo()._id);
    }
  }

  private async takePhoto(): Promise<void> {
    const options = { sourceType: PICTURE_SOURCE.CAMERA };
    const photo = await choosePicture(options);
    // No photo and a photo of zero bytes both end here, before anything is prepared or asked.
    if (photo?.size) {
      const fullPath = await preparePicture(photo, options);
      await this.askFileTag({ fullPath, name: `${new Date().toISOString()}.jpeg`, type: 'image/jpeg' }, '');
    }
  }

  private async askFileTag(file: CapturedFile, condoId: string): Promise<void> {
    const name = await this.dialogs.prompt({
      title: 'Nome do arquivo',
      message: 'Digite aqui o que é esse arquivo. Ex: Exame médico para piscina de Fulano, Contrato de locação, etc.',
      placeholder: 'Digite aqui',
      submit: 'Confirmar',
      accepts: (text) => {
        if (!text) {
          void this.dialogs.toast('Preencha o nome do arquivo', 2500);
        }
        return !!text;
      },
    });
    if (name) {
      this.uploadFile(file, name, condoId);
    }
  }

  /**
   * Sends the file and then adds it to the residence as one chain, so a failure in either half
   * ends in the same alert, and unsubscribing stops whichever half is running.
   */
  private uploadFile(file: CapturedFile, name: string, condoId: string): void {
    const upload = new Upload(name);
    // Listed before the request starts, so that `forget` finds it even if the answer comes at
    // once.
    this.uploads.update((uploads) => [...uploads, upload]);
    upload.subscription = this.condoFileService
      .uploadTagged(file, [name], condoId, (event) => upload.progress.set(percentageOf(event)))
      .pipe(switchMap((sent) => this.addToUnit(sent)))
      .subscribe({
        next: (document) => {
          this.forget(upload);
          this.added.emit(document);
        },
        error: () => {
          this.forget(upload);
          void this.dialogs.alert({ title: 'Erro', message: 'Falha ao enviar arquivo, tente novamente.' });
        },
      });
  }

  /**
   * The file is already stored when this runs; here its id is added to the residence. The second
   * function is the check given to `orFound`: it reads the residence's documents and yields the
   * file if its id is among them, otherwise undefined.
   */
  private addToUnit(sent: File): Observable<File> {
    const place = [this.condo()._id, this.residence()!._id] as const;
    return orFound(this.residenceService.addDocument(...place, sent._id).pipe(map(() => sent)), () =>
      this.residenceService
        .getResidenceById(...place, { $select: 'documents' })
        .pipe(map(({ documents }) => (documents.some((one) => idOf(one) === sent._id) ? sent : undefined))),
    );
  }

  /**
   * Unsubscribing calls neither `next` nor `error`, so the entry must be taken out here as well.
   */
  protected stop(upload: Upload): void {
    upload.subscription?.unsubscribe();
    this.forget(upload);
  }

  private forget(upload: Upload): void {
    // Compares the objects, not the names: two uploads called "Contrato" are two entries, and only
    // the one given goes.
    this.uploads.update((uploads) => uploads.filter((one) => one !== upload));
  }

  protected async showOptions(document: File): Promise<void> {
    // The wording follows the kind of file, with download for whatever is neither image nor video,
    // yet all three hand it to the same viewer.
    const [text, icon] = document.isImage()
      ? ['Visualizar', 'eye-outline']
      : document.isVideo()
        ? ['Assistir', 'play-outline']
        : ['Baixar', 'download-outline'];
    await this.dialogs.sheet({
      buttons: [
        { text, icon, handler: () => void this.viewer.open(document) },
        { text: 'Remover documento', icon: 'trash-outline', role: 'destructive', handler: () => void this.removeDocument(document) },
      ],
    });
  }

  private async removeDocument(document: File): Promise<void> {
    const { done } = await this.remove(
      {
        title: `Remover documento ${document.title}`,
        message: `Você realmente deseja excluir este documento da(o) ${this.residenceWord()}?`,
      },
      'Não foi possível remover o documento, tente novamente',
      () => this.residenceService.removeDocument(this.condo()._id, this.residence()!._id, document._id),
    );
    // Without `done` the parent hears nothing, and the paper stays in its list.
    if (done) {
      this.removed.emit(document);
    }
  }
}
