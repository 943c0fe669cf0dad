import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { Json } from '@app/models/entity';
import { Query } from '@app/util/query';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

/** Who has seen which record of a condo. */
@Injectable({ providedIn: 'root' })
export class LogViewedDataService {
  private readonly http = inject(HttpService);
  private readonly condos = `${inject(ConstantService).getEndpoint()}condos/`;

  /** Notes down that the signed-in person has seen the record. */
  create(condoId: string, model: string, documentId: string): Observable<unknown> {
    return this.http.post(this.log(condoId), { model, documentId });
  }

  get<T = Json>(condoId: string, query: Query): Observable<{ count: string | null; views: T[] }> {
    return this.http.getList<T>(this.log(condoId), query).pipe(map(({ count, records }) => ({ count, views: records })));
  }

  private log(condoId: string): string {
    return `${this.condos}${condoId}/log-viewed-data`;
  }
}
