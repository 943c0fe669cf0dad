/*
 * Reads and writes the comments under one occurrence, and sets or takes back likes on them. Every
 * address comes from `commentUrl`, so condo and occurrence are needed in each call, even where the
 * comment's id is known. The list gives built `Comment` objects, while reading or creating a
 * single one gives the plain JSON.
 */
import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { Comment } from '@app/models/comment';
import { Json } from '@app/models/entity';
import { Query, toQuery } from '@app/util/query';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';

/** The comments of one occurrence. */
@Injectable({ providedIn: 'root' })
export class CommentService {
  private readonly http = inject(HttpService);

  getCommentsFromOccurrence(condoId: string, occurrenceId: string, query: Query): Observable<PageAnswer<Comment>> {
    return this.http.getList(commentUrl(condoId, occurrenceId), query, (comment) => new Comment(comment));
  }

  createComment(condoId: string, occurrenceId: string, draft: Draft): Observable<Json> {
    return this.http.create(commentUrl(condoId, occurrenceId), draft);
  }

  /**
   * The caller gets the JSON as it came and has to build a `Comment` itself if it needs one.
   */
  getCommentById(condoId: string, occurrenceId: string, commentId: string, query: Query = {}): Observable<Json> {
    return this.http.get(commentUrl(condoId, occurrenceId, commentId), { params: toQuery(query) });
  }

  updateComment(condoId: string, occurrenceId: string, commentId: string, draft: Draft): Observable<unknown> {
    return this.http.update(commentUrl(condoId, occurrenceId, commentId), draft);
  }

  deleteComment(condoId: string, occurrenceId: string, commentId: string): Observable<unknown> {
    return this.http.remove(commentUrl(condoId, occurrenceId, commentId));
  }

  likeComment(condoId: string, occurrenceId: string, commentId: string): Observable<unknown> {
    // The body is empty because the address already names the comment and the action.
    return this.http.put(commentUrl(condoId, occurrenceId, commentId, 'like'), {});
  }

  /**
   * Takes the like away, with a DELETE on the address that `likeComment` writes to; it isn't a
   * vote against the comment.
   */
  dislikeComment(condoId: string, occurrenceId: string, commentId: string): Observable<unknown> {
    return this.http.delete(commentUrl(condoId, occurrenceId, commentId, 'like'));
  }
}

/**
 * More parts go behind 'comments': with 'k1' and 'like' the address ends in comments, k1, like.
 * The class above may use this constant because its methods run after the whole module has loaded.
 */
const commentUrl = (condoId: string, occurrenceId: string, ...path: string[]) =>
  condoUrl(condoId, 'occurrences', occurrenceId, 'comments', ...path);
