/*
 * Pins down how a file is classified by its type, what replaces a thumbnail that fails, and which
 * MIME type a file name leads to.
 */
import { describe, expect, it } from 'vitest';
import { File } from './file';
import { getMimeTypeFromFileName } from './mime-types';

describe('File', () => {
  // The last column is true for whatever needs no thumbnail, that is, all but images and videos.
  // The ms-excel type matches no kind, so its label is the bare format 'raw'.
  it.each([
    ['jpeg', 'Imagem', 'thumb.png', false],
    ['video/quicktime', 'Video', 'assets/img/audio-thumbnail.png', false],
    ['audio/mpeg', 'Áudio', 'assets/img/audio-thumbnail.png', true],
    ['application/pdf', 'Documento', 'assets/img/pdf-icon.png', true],
    ['text/plain', 'Documento', 'assets/img/doc-icon.png', true],
    ['application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'Documento', 'assets/img/xls-icon.png', true],
    ['application/vnd.ms-excel', 'raw', 'assets/img/general-file-icon.png', true],
  ])('of type %s', (type, label, icon, hasLoaded) => {
    const file = new File({ type, thumbnail: 'thumb.png', format: 'raw' });
    expect([file.fileTypeLabel, file.getDocumentIcon(), file.hasLoaded]).toEqual([label, icon, hasLoaded]);
  });

  // An image starts with hasLoaded false, so the true expected here can only come from the error
  // handler.
  it('shows a stand-in for a thumbnail that fails', () => {
    const file = new File({ type: 'image/png', thumbnail: 'gone.png' });
    file.onThumbnailError();
    expect(file).toMatchObject({ hasLoaded: true, thumbnail: 'assets/img/no-image.png' });
  });

  // Case is ignored and only the last extension counts. A name without a point is itself taken for
  // the extension, so 'zip' has a type and 'README' has none.
  it.each([
    ['Foto.JPG', 'image/jpeg'],
    ['relatorio.final.PDF', 'application/pdf'],
    ['zip', 'application/x-zip-compressed'],
    ['README', undefined],
    ['foto.heic', undefined],
    ['', undefined],
  ])('named %s has the type %s', (name, type) => expect(getMimeTypeFromFileName(name)).toBe(type));
});
