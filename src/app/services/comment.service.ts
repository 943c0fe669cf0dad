import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { Comment } from '@app/models/comment';
import { Json } from '@app/models/entity';
import { Query, toQuery } from '@app/util/query';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import type { Once } from '@app/core/once';
import type { PageAnswer } from '@app/core/paged-list';

/** The comments of one occurrence. */
@Injectable({ providedIn: 'root' })
export class CommentService {
  private readonly http = inject(HttpService);

  getCommentsFromOccurrence(condoId: string, occurrenceId: string, query: Query): Observable<PageAnswer<Comment>> {
    return this.http.getList(commentUrl(condoId, occurrenceId), query, (comment) => new Comment(comment));
  }

  createComment(condoId: string, occurrenceId: string, body: object, once?: Once): Observable<Json> {
    return this.http.create(commentUrl(condoId, occurrenceId), body, once);
  }

  getCommentById(condoId: string, occurrenceId: string, commentId: string, query: Query = {}): Observable<Json> {
    return this.http.get(commentUrl(condoId, occurrenceId, commentId), { params: toQuery(query) });
  }

  updateComment(condoId: string, occurrenceId: string, commentId: string, body: object): Observable<unknown> {
    return this.http.update(commentUrl(condoId, occurrenceId, commentId), body);
  }

  deleteComment(condoId: string, occurrenceId: string, commentId: string): Observable<unknown> {
    return this.http.remove(commentUrl(condoId, occurrenceId, commentId));
  }

  likeComment(condoId: string, occurrenceId: string, commentId: string): Observable<unknown> {
    return this.http.put(commentUrl(condoId, occurrenceId, commentId, 'like'), {});
  }

  dislikeComment(condoId: string, occurrenceId: string, commentId: string): Observable<unknown> {
    return this.http.delete(commentUrl(condoId, occurrenceId, commentId, 'like'));
  }
}

const commentUrl = (condoId: string, occurrenceId: string, ...path: string[]) =>
  condoUrl(condoId, 'occurrences', occurrenceId, 'comments', ...path);
