import { inject, Injectable } from '@angular/core';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';
import { finalize, switchMap, timer } from 'rxjs';
import { openFile } from '@app/device/file-opener';
import { share } from '@app/device/share';
import dayjs from '@app/util/dayjs';
import { Actions } from './actions';
import { AlertOptions, Dialogs } from './dialogs';

const FILE_TIME = 'DD-MM-YYYY_HH[h]mm[m]ss[s]';
/** Milliseconds in which a menu opens. */
const MENU_TIME = 300;

/** Writes a PDF. The library and its typeface are loaded with the first one. */
async function write(document: TDocumentDefinitions): Promise<Uint8Array<ArrayBuffer>> {
  const [{ default: pdfMake }, { default: fonts }] = await Promise.all([
    import('pdfmake/build/pdfmake'),
    import('pdfmake/build/vfs_fonts'),
  ]);
  pdfMake.addVirtualFileSystem(fonts);
  const pdf = pdfMake.createPdf({ pageSize: 'A4', defaultStyle: { fontSize: 9 }, ...document });
  return new Uint8Array(await pdf.getBuffer());
}

/** Makes a document, then offers to open or share it. */
@Injectable({ providedIn: 'root' })
export class PdfExport {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);

  /** Writes an empty document while people read the menu, because the first one takes longest. */
  prepare(): void {
    // The document itself reports a failure.
    setTimeout(() => void write({ content: ' ' }).catch(() => undefined), MENU_TIME);
  }

  /**
   * @param name of the file, without the time and the ending
   * @param loading text of the overlay meanwhile
   * @param openFailure what else the alert has when the file can't be opened
   */
  async offer(name: string, loading: string, build: () => TDocumentDefinitions, openFailure: AlertOptions = {}): Promise<void> {
    let document: TDocumentDefinitions | undefined;
    const overlay = this.dialogs.loading(loading);
    const written = await this.actions.run({
      request: () =>
        // The overlay needs this time to appear: nothing moves while a long document is written.
        timer(100).pipe(
          switchMap(() => write((document = build()))),
          // What follows comes while it still fades.
          finalize(() => void overlay.dismiss()),
        ),
      timeout: 0,
      failure: () => ({
        title: '',
        message: document
          ? 'Houve um problema ao salvar o arquivo em seu dispositivo. Tente novamente.'
          : 'Houve um problema na geração do relatório. Tente novamente.',
      }),
    });
    if (written.done) {
      const file = new File([written.value], `${name}_${dayjs().format(FILE_TIME)}.pdf`, { type: 'application/pdf' });
      await this.dialogs.sheet({
        title: file.name,
        buttons: [
          { text: 'Abrir', icon: 'open-outline', handler: () => void this.open(file, openFailure) },
          { text: 'Compartilhar', icon: 'share-outline', handler: () => void this.share(file) },
        ],
        cancel: 'Cancelar',
      });
    }
  }

  private async open(file: File, failure: AlertOptions): Promise<void> {
    try {
      await openFile(file);
    } catch {
      const message = 'Houve um problema ao abrir o arquivo, no entanto ele foi salvo com sucesso.';
      await this.dialogs.alert({ message, ...failure });
    }
  }

  private async share(file: File): Promise<void> {
    if ((await share({ title: file.name, text: file.name, files: [file] })) === 'saved') {
      await this.dialogs.success('Arquivo salvo em seu dispositivo');
    }
  }
}
