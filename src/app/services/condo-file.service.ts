/*
 * Sends files to a condo and yields the records that come back for them. Plain files go up
 * together as one form, and a drawing takes that same path as a list of one. A captured file goes
 * alone, reports its progress and gets its tags in a second call.
 */
import { Injectable, inject } from '@angular/core';
import { Observable, map, switchMap } from 'rxjs';
import { listOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { condoUrl } from '@app/core/condo';
import { FileService, toForm } from './file.service';
import { CapturedFile, HttpService } from '@app/core/http.service';

@Injectable({ providedIn: 'root' })
export class CondoFileService {
  private readonly files = inject(FileService);
  private readonly http = inject(HttpService);

  uploadFiles(files: Blob[], condoId: string): Observable<File[]> {
    return this.http.post(condoUrl(condoId, 'files', 'upload'), toForm(files)).pipe(map((answer) => listOf(File, answer)));
  }

  /** For long files, which tell how far they are. */
  uploadTagged(file: CapturedFile, tags: string[], condoId: string, onProgress: (event: ProgressEvent) => void): Observable<File> {
    // The tags need the id of the stored file, so they go out only once the upload has answered.
    // What the tagging call answers is dropped, and the tags are written onto the uploaded record
    // instead.
    return this.http.uploadFile(file, onProgress, false, condoId).pipe(
      switchMap((sent) => this.files.setFileTags(sent!._id, tags).pipe(map(() => sent!))),
      map((sent) => Object.assign(sent, { tags })),
    );
  }

  /** @param drawing a picture in a data URL, as the signature modal gives it */
  uploadDrawing(drawing: string, condoId: string): Observable<File> {
    // An empty list in the answer would yield undefined here, in spite of the type.
    return this.uploadFiles([this.files.dataURItoBlob(drawing)], condoId).pipe(map(([file]) => file));
  }
}
