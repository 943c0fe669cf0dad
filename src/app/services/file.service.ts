/*
 * Reads, changes and uploads file records through `HttpService`. Addresses build on one `endpoint`
 * that ends in a slash, so an id is simply appended. Lists and upload answers go through `listOf`,
 * while the other calls hand on the answer as `unknown`. Blobs become a form first, so both ways
 * of uploading end in the same request.
 */
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { listOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { Query, toQuery } from '@app/util/query';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

/** The files of the signed-in user, whatever the condo. */
@Injectable({ providedIn: 'root' })
export class FileService {
  private readonly http = inject(HttpService);
  private readonly endpoint = `${inject(ConstantService).getEndpoint()}files/`;

  getAllFiles(query: Query = {}): Observable<File[]> {
    return this.http.get(this.endpoint, { params: toQuery(query) }).pipe(map((files) => listOf(File, files)));
  }

  getFileById(id: string, query: Query = {}): Observable<unknown> {
    return this.http.get(this.endpoint + id, { params: toQuery(query) });
  }

  createFile(file: object): Observable<unknown> {
    return this.http.post(this.endpoint, file);
  }

  updateFile(id: string, changes: object): Observable<unknown> {
    return this.http.put(this.endpoint + id, changes);
  }

  setFileTags(id: string, tags: string[]): Observable<unknown> {
    return this.updateFile(id, { tags });
  }

  deleteFile(id: string): Observable<unknown> {
    return this.http.delete(this.endpoint + id);
  }

  uploadFilesFromFormData(form: FormData): Observable<File[]> {
    return this.http.post(`${this.endpoint}upload`, form).pipe(map((files) => listOf(File, files)));
  }

  uploadFiles(files: Blob[]): Observable<File[]> {
    return this.uploadFilesFromFormData(toForm(files));
  }

  dataURItoBlob(dataUri: string): Blob {
    const [header, data] = dataUri.split(',');
    // `atob` gives one character per byte, so the character codes are the bytes themselves.
    const bytes = Uint8Array.from(atob(data), (character) => character.charCodeAt(0));
    // For `data:image/png;base64` the split gives `data`, `image/png` and `base64`; the second is
    // the type.
    return new Blob([bytes], { type: header.split(/[:;]/)[1] });
  }
}

export function toForm(files: Blob[]): FormData {
  const form = new FormData();
  for (const file of files) {
    // The imported `File` model hides the browser's class, hence `globalThis`. `append` keeps both
    // parts when two names are equal.
    form.append((file as Partial<globalThis.File>).name || `file${Date.now()}`, file);
  }
  return form;
}
