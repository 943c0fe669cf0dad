import { inject, Injectable, signal } from '@angular/core';
import { filter, map, merge, Subject, switchMap, takeUntil, tap } from 'rxjs';
import { Actions } from '@app/core/actions';
import { SessionService } from '@app/core/session.service';
import { registerFile } from '@app/device/file-transfer';
import { File } from '@app/models/file';
import { Status } from '@app/models/status';
import { CondoDocumentService } from '@app/services/condo-document.service';
import { CondoFileService } from '@app/services/condo-file.service';
import { percentageOf } from '@app/util/formatters';
import { documentsPage } from '../../../assets/i18n/pt.json';

/** The file on its way to the condo's documents, one at a time. It goes on while its sender looks at other pages. */
@Injectable({ providedIn: 'root' })
export class DocumentUpload {
  private readonly actions = inject(Actions);
  private readonly condoFileService = inject(CondoFileService);
  private readonly documentService = inject(CondoDocumentService);
  private readonly session = inject(SessionService);

  readonly status = new Status();
  /** How far the upload is: "42%". */
  readonly progress = signal('');
  private readonly cancelled = new Subject<void>();

  /** Yields the document once the condo has it; nothing after a failure, of which the sender hears, or when it's cancelled. */
  async send(file: globalThis.File, tag: string, condoId: string): Promise<File | undefined> {
    const { title, subTitle, okText: button } = documentsPage.alert.uploadError;
    const picked = { fullPath: registerFile(file, file.name), name: file.name, type: file.type };
    const signedOut = this.session.userChangedEmmitter.pipe(filter((user) => !user));
    this.progress.set('');
    this.status.setAsUploading();
    let sent: File | undefined;
    const outcome = await this.actions.run({
      request: () =>
        this.condoFileService
          .uploadTagged(picked, [tag], condoId, (event) => this.progress.set(percentageOf(event)))
          .pipe(
            tap((document) => (sent = document)),
            switchMap((document) => this.documentService.addDocument(condoId, document).pipe(map(() => document))),
            takeUntil(merge(this.cancelled, signedOut)),
          ),
      timeout: 0,
      failure: () => ({ title, subTitle, button }),
    });
    this.status.setAsDone();
    if (outcome.done && !outcome.value && sent && this.session.user) {
      await this.takeBack(sent, condoId);
    }
    return outcome.done ? outcome.value : undefined;
  }

  /** Removes a document that was cancelled while it went into the condo's list: it may have arrived there. */
  private async takeBack(document: File, condoId: string): Promise<void> {
    await this.actions.run({
      request: () => this.documentService.removeDocument(condoId, document),
      timeout: 0,
      failure: () => ({ ...documentsPage.alert.removeDocumentFail, button: documentsPage.alert.removeDocumentFail.okText }),
    });
  }

  cancel(): void {
    this.cancelled.next();
  }
}
