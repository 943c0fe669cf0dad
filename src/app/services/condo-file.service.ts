import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { listOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { ConstantService } from '@app/core/constant.service';
import { toForm } from './file.service';
import { HttpService } from '@app/core/http.service';

@Injectable({ providedIn: 'root' })
export class CondoFileService {
  private readonly http = inject(HttpService);
  private readonly endpoint = `${inject(ConstantService).getEndpoint()}condos/`;

  uploadFiles(files: Blob[], condoId: string): Observable<File[]> {
    return this.http.post(`${this.endpoint}${condoId}/files/upload`, toForm(files)).pipe(map((answer) => listOf(File, answer)));
  }
}
