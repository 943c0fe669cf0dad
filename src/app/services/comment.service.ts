import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { Comment } from '@app/models/comment';
import { Json, listOf } from '@app/models/entity';
import { Query } from '@app/util/query';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

/** The comments of one occurrence. */
@Injectable({ providedIn: 'root' })
export class CommentService {
  private readonly http = inject(HttpService);
  private readonly condos = `${inject(ConstantService).getEndpoint()}condos/`;

  getCommentsFromOccurrence(
    condoId: string,
    occurrenceId: string,
    query: Query,
  ): Observable<{ count: string | null; comments: Comment[] }> {
    return this.http
      .getList(this.comments(condoId, occurrenceId), query)
      .pipe(map(({ count, records }) => ({ count, comments: listOf(Comment, records) })));
  }

  createComment(condoId: string, occurrenceId: string, body: object): Observable<Json> {
    return this.http.post(this.comments(condoId, occurrenceId), body);
  }

  /** @param query ready query text that begins with "?" */
  getCommentById(condoId: string, occurrenceId: string, commentId: string, query = ''): Observable<Json> {
    return this.http.get(this.comment(condoId, occurrenceId, commentId) + query);
  }

  updateComment(condoId: string, occurrenceId: string, commentId: string, body: object): Observable<unknown> {
    return this.http.put(this.comment(condoId, occurrenceId, commentId), body);
  }

  deleteComment(condoId: string, occurrenceId: string, commentId: string): Observable<unknown> {
    return this.http.delete(this.comment(condoId, occurrenceId, commentId));
  }

  likeComment(condoId: string, occurrenceId: string, commentId: string): Observable<unknown> {
    return this.http.put(`${this.comment(condoId, occurrenceId, commentId)}/like`, {});
  }

  dislikeComment(condoId: string, occurrenceId: string, commentId: string): Observable<unknown> {
    return this.http.delete(`${this.comment(condoId, occurrenceId, commentId)}/like`);
  }

  private comments(condoId: string, occurrenceId: string): string {
    return `${this.condos}${condoId}/occurrences/${occurrenceId}/comments`;
  }

  private comment(condoId: string, occurrenceId: string, commentId: string): string {
    return `${this.comments(condoId, occurrenceId)}/${commentId}`;
  }
}
