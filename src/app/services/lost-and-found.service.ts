import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import { orFound } from '@app/core/lost-answer';
import { Json } from '@app/models/entity';
import { buildLostAndFound, LostAndFound } from '@app/models/lost-and-found';
import { CondoRecords } from './condo-records';

/** The condo's register of what was found. */
@Injectable({ providedIn: 'root' })
export class LostAndFoundService {
  private readonly http = inject(HttpService);
  private readonly register = new CondoRecords<LostAndFound>('lost-and-founds', buildLostAndFound);
  readonly getLostAndFound = this.register.list;
  readonly createLostAndFound = this.register.create;
  readonly updateLostAndFound = this.register.update;
  readonly deleteLostAndFound = this.register.remove;

  /** Hands the object over. Sent again because the answer got lost, it yields what the first call has made of it. */
  withDrawLostAndFound(condoId: string, id: string, body: { withdrawBy: string }): Observable<LostAndFound> {
    const withdrawal = this.http.put<Json>(condoUrl(condoId, 'lost-and-founds', id, 'withdraw'), body).pipe(map(buildLostAndFound));
    return orFound<LostAndFound>(withdrawal, () =>
      this.register.get(condoId, id).pipe(map((object) => (object.withdrawBy === body.withdrawBy ? object : undefined))),
    );
  }
}
