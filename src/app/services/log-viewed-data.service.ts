import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { Json } from '@app/models/entity';
import { Query } from '@app/util/query';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';

/** Who has seen which record of a condo. */
@Injectable({ providedIn: 'root' })
export class LogViewedDataService {
  private readonly http = inject(HttpService);

  /** Notes down that the signed-in person has seen the record. */
  create(condoId: string, model: string, documentId: string): Observable<unknown> {
    return this.http.post(condoUrl(condoId, 'log-viewed-data'), { model, documentId });
  }

  get<T = Json>(condoId: string, query: Query): Observable<PageAnswer<T>> {
    return this.http.getList<T>(condoUrl(condoId, 'log-viewed-data'), query);
  }
}
