/*
 * Lists, adds and fetches entries of a condo's gate log over HTTP and hands them out as
 * GateNotebookEvent objects. It keeps no entries between calls, so a caller has to add a created
 * one to its own list.
 */
import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';
import { Json } from '@app/models/entity';
import { GateNotebookEvent } from '@app/models/gate-notebook-event';
import { Query } from '@app/util/query';

/** The log of a condo's gate. */
@Injectable({ providedIn: 'root' })
export class GateNotebookService {
  private readonly http = inject(HttpService);

  getGateNotebookEvents(condoId: string, query: Query = {}): Observable<PageAnswer<GateNotebookEvent>> {
    return this.http.getList(condoUrl(condoId, 'gate-notebook'), query, (event) => new GateNotebookEvent(event));
  }

  /** Yields the new entry, still without its author. */
  create(condoId: string, draft: Draft<Pick<GateNotebookEvent, 'description' | 'type' | 'priority'>>): Observable<GateNotebookEvent> {
    // Of the answer just _id and createdAt are used; the other fields come from the draft, read
    // when the answer arrives. An answer without createdAt gets the device's present time.
    return this.http
      .create<Json>(condoUrl(condoId, 'gate-notebook'), draft)
      .pipe(map(({ _id, createdAt = new Date().toISOString() }) => new GateNotebookEvent({ ...draft.read(), _id, createdAt })));
  }

  getById(condoId: string, id: string): Observable<GateNotebookEvent> {
    return this.http.get<Json>(condoUrl(condoId, 'gate-notebook', id)).pipe(map((event) => new GateNotebookEvent(event)));
  }
}
