import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { listOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { condoUrl } from '@app/core/condo';
import { toForm } from './file.service';
import { HttpService } from '@app/core/http.service';

@Injectable({ providedIn: 'root' })
export class CondoFileService {
  private readonly http = inject(HttpService);

  uploadFiles(files: Blob[], condoId: string): Observable<File[]> {
    return this.http.post(condoUrl(condoId, 'files', 'upload'), toForm(files)).pipe(map((answer) => listOf(File, answer)));
  }
}
