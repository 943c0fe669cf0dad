import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { listOf } from '../models/entity';
import { File } from '../models/file';
import { ConstantService } from './constant.service';
import { toForm } from './file.service';
import { HttpService } from './http.service';

@Injectable({ providedIn: 'root' })
export class CondoFileService {
  private readonly http = inject(HttpService);
  private readonly endpoint = `${inject(ConstantService).getEndpoint()}condos/`;

  uploadFiles(files: Blob[], condoId: string): Observable<File[]> {
    return this.http
      .post(`${this.endpoint}${condoId}/files/upload`, toForm(files))
      .pipe(map((answer) => listOf(File, answer)));
  }
}
