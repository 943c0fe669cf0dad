import { inject, Injectable } from '@angular/core';
import { defer, map, Observable, switchMap } from 'rxjs';
import { orFound } from '@app/core/lost-answer';
import { againWhenOutdated } from '@app/core/outdated';
import { listOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { CondoService } from './condo.service';

/**
 * The documents of a condo: one list for all its folders, which is written as a whole. Others write it too, so each change
 * is made to the list as the service has it by then, and again when somebody was faster.
 */
@Injectable({ providedIn: 'root' })
export class CondoDocumentService {
  private readonly condoService = inject(CondoService);

  getDocuments(condoId: string): Observable<File[]> {
    return this.read(condoId, 'documents').pipe(map(({ documents }) => documents));
  }

  addDocument(condoId: string, { _id }: File): Observable<unknown> {
    return this.change(
      condoId,
      (documents) => [...documents.map((one) => one._id), _id],
      (documents) => documents.some((one) => one._id === _id),
    );
  }

  removeDocument(condoId: string, { _id }: File): Observable<unknown> {
    return this.change(
      condoId,
      (documents) => documents.filter((one) => one._id !== _id).map((one) => one.createBackObject()),
      (documents) => documents.every((one) => one._id !== _id),
    );
  }

  private change(condoId: string, edit: (documents: File[]) => unknown[], isMade: (documents: File[]) => boolean): Observable<unknown> {
    const change = defer(() => this.read(condoId, 'documents updatedAt')).pipe(
      switchMap(({ documents, updatedAt }) => this.condoService.replaceDocuments(condoId, edit(documents), updatedAt)),
      againWhenOutdated(),
    );
    const find = () => this.getDocuments(condoId).pipe(map((documents) => isMade(documents) || undefined));
    return orFound(change, find);
  }

  private read(condoId: string, $select: string): Observable<{ documents: File[]; updatedAt: string }> {
    return this.condoService
      .getCondoById(condoId, { $populate: ['documents'], $select })
      .pipe(map(({ documents, updatedAt }) => ({ documents: listOf(File, documents), updatedAt })));
  }
}
