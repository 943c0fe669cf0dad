/*
 * Checks uploads and the parsing of data addresses. A stub `post` notes each call in `sent` and
 * answers at once with one file, so the results can be read right after subscribing. `sent` is
 * never emptied, so its indexes count from the suite's first upload.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { describe, expect, it } from 'vitest';
import { API_V1_URL } from '../../settings';
import { readAsDataUrl } from '@app/util/files';
import { CondoFileService } from './condo-file.service';
import { FileService } from './file.service';
import { HttpService } from '@app/core/http.service';

describe('FileService', () => {
  const sent: { url: string; form: FormData }[] = [];
  const post = (url: string, form: FormData) => {
    sent.push({ url, form });
    return of([{ _id: 'f1' }]);
  };

  it('uploads each file as one part of a form', () => {
    TestBed.configureTestingModule({ providers: [{ provide: HttpService, useValue: { post } }] });
    const ids: string[] = [];
    const picture = new File(['x'], 'pic.png');
    TestBed.inject(FileService)
      .uploadFiles([picture, new Blob(['y'])])
      .subscribe(([file]) => ids.push(file._id));
    TestBed.inject(CondoFileService)
      .uploadFiles([picture], 'c1')
      .subscribe(([file]) => ids.push(file._id));

    expect(ids).toEqual(['f1', 'f1']);
    expect(sent.map(({ url }) => url)).toEqual([`${API_V1_URL}files/upload`, `${API_V1_URL}condos/c1/files/upload`]);
    // A plain `Blob` has no name, so its key is `file` plus the 13 digits of the current time in
    // milliseconds.
    expect([...sent[0].form.keys()]).toEqual(['pic.png', expect.stringMatching(/^file\d{13}$/)]);
  });

  it('turns a data address into a file, and refuses other texts', async () => {
    const files = TestBed.inject(FileService);
    const dataUri = 'data:image/png;base64,/+4=';
    expect(await readAsDataUrl(files.dataURItoBlob(dataUri))).toBe(dataUri);
    // Without a comma `atob` gets `undefined`, read as a nine-letter text, which is no valid
    // base64 length.
    expect(() => files.dataURItoBlob('signature')).toThrow();
  });
});
