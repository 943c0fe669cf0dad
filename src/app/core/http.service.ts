import { HttpClient, HttpErrorResponse, HttpHeaders, HttpParams, HttpResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, catchError, defer, finalize, from, map, of, retry, switchMap, tap, throwError, timeout } from 'rxjs';
import { OutsideServices } from '../../settings';
import { transferFile } from '@app/device/file-transfer';
import { AppError, ResponseError } from '@app/models/app-error';
import { CepAddress } from '@app/models/cep-address';
import { Json, Source } from '@app/models/entity';
import { File } from '@app/models/file';
import { hasWholes } from '@app/util/changes';
import { Query, toQuery } from '@app/util/query';
import { ConstantService } from './constant.service';
import { Draft } from './draft';
import { againWhenOutdated } from './outdated';
import type { PageAnswer } from './paged-list';
import { SessionService } from './session.service';

export interface GetOptions {
  headers?: HttpHeaders;
  params?: HttpParams;
  /** The URL is encoded already, with any typed text in it, and goes out as it is. */
  encoded?: boolean;
}

/** A file as the camera and the capture tools deliver it. */
export interface CapturedFile {
  fullPath: string;
  name?: string;
  type?: string;
}

export type UploadInput = string | CapturedFile | (string | CapturedFile)[];

/** The only client of the REST service. It adds the credentials and turns each failure into an `AppError`. */
@Injectable({ providedIn: 'root' })
export class HttpService {
  private readonly http = inject(HttpClient);
  private readonly session = inject(SessionService);
  private readonly constants = inject(ConstantService);

  get<T>(url: string, options: GetOptions & { observe: 'response' }): Observable<HttpResponse<T>>;
  get<T>(url: string, options?: GetOptions): Observable<T>;
  get<T>(url: string, options: GetOptions & { observe?: 'response' } = {}): Observable<T | HttpResponse<T>> {
    const answer = this.getWithFullResponse<T>(url, options);
    return options.observe === 'response' ? answer : answer.pipe(map((response) => response.body as T));
  }

  getWithFullResponse<T>(url: string, options: GetOptions = {}): Observable<HttpResponse<T>> {
    return this.http
      .get<T>(options.encoded ? url : encodeURI(url), {
        headers: this.createAuthorizationHeader(options.headers),
        params: options.params,
        observe: 'response',
      })
      .pipe(catchError(this.handleError));
  }

  /** One page of a list as `PagedList` and `Timeline` take it; `build` makes a record of each entry. */
  getList<T = Json>(url: string, query: Query = {}, build = (entry: Json) => entry as T): Observable<PageAnswer<T>> {
    return this.getWithFullResponse<Json[]>(url, { params: toQuery(query) }).pipe(
      map(({ headers, body }) => ({ count: headers.get('count'), items: body!.map((entry) => build(entry)) })),
    );
  }

  /** The clear value of one personal field that the service masks elsewhere. */
  reveal<T>(recordUrl: string, field: string, query: Query = {}): Observable<{ data: T }> {
    return this.get<Json>(`${recordUrl}/lgpd/${field}`, { params: toQuery(query) }).pipe(map((record) => ({ data: record[field] })));
  }

  post<T>(url: string, body: unknown, headers?: HttpHeaders): Observable<T> {
    return this.http.post<T>(url, body, { headers: this.createAuthorizationHeader(headers) }).pipe(catchError(this.handleError));
  }

  /**
   * Makes a record: one, also when its form sends it again because the answer got lost, changed or not.
   *
   * @param stamp what belongs to the moment, such as the time: with another one it's the same record all the same
   */
  create<T>(url: string, draft: Draft, stamp?: object): Observable<T> {
    return this.createOnce<T>(url, draft, stamp).pipe(tap(() => draft.once.arrived()));
  }

  /** The same for a form that goes on with its record: until it says by itself that this has `arrived`, there is one. */
  createOnce<T>(url: string, draft: Draft, stamp?: object): Observable<T> {
    return defer(() => {
      const { once } = draft;
      const typed = draft.read();
      const whole = once.withEmptied({ ...typed, ...stamp });
      return this.post<T>(url + once.queryForForm(typed), whole);
    });
  }

  put<T>(url: string, body: unknown, headers?: HttpHeaders): Observable<T> {
    return this.http.put<T>(url, body, { headers: this.createAuthorizationHeader(headers) }).pipe(catchError(this.handleError));
  }

  /**
   * Changes a record by single values, or by what its form has changed. Lists and groups of values only go whole: there the
   * same is changed in what the record holds by now, and once more when somebody was faster.
   *
   * @param readUrl the address to read the record from, if not `url`
   */
  update<T>(url: string, draft: Draft | object, readUrl = url): Observable<T> {
    if (!(draft instanceof Draft)) {
      return this.put(url, draft);
    }
    if (!draft.formers.length) {
      throw new TypeError('A form that changes a record calls start() once it shows it');
    }
    return defer(() => {
      const sending = draft.send();
      const changes = sending.changes();
      const call = url + sending.query;
      const $select = [...Object.keys(changes), 'updatedAt'].join(' ');
      const latest = this.get<Json>(readUrl, { params: toQuery({ $select }) }).pipe(
        // Sent without it, the change would undo what others have written.
        catchError((error) => (error instanceof ResponseError ? of(undefined) : throwError(() => error))),
      );
      const put = hasWholes(changes)
        ? latest.pipe(
            switchMap((record) =>
              record ? this.put<T>(`${call}&updatedAt=${record['updatedAt'] ?? ''}`, sending.changes(record)) : this.put<T>(call, changes),
            ),
            againWhenOutdated(),
          )
        : this.put<T>(call, changes);
      return sending.noting(put);
    });
  }

  delete<T>(url: string, headers?: HttpHeaders): Observable<T> {
    return this.http.delete<T>(url, { headers: this.createAuthorizationHeader(headers) }).pipe(catchError(this.handleError));
  }

  /** Removes a record. It is no failure if the record is gone already: somebody else was faster, or an answer got lost. */
  remove(recordUrl: string): Observable<unknown> {
    return this.http.delete(recordUrl, { headers: this.createAuthorizationHeader() }).pipe(
      // Its answer may have got lost.
      retry({
        count: 1,
        delay: (failure) => (AppError.build(failure) instanceof ResponseError ? throwError(() => failure) : of(undefined)),
      }),
      catchError((failure: HttpErrorResponse) => (failure.status === 404 ? of(undefined) : this.handleError(failure))),
    );
  }

  /** Uploads a file as soon as it is ready. To unsubscribe stops it. */
  uploadFile(
    file: UploadInput | Promise<UploadInput>,
    onProgress?: (event: ProgressEvent) => void,
    faceCrop = false,
    condoId = '',
  ): Observable<File | undefined> {
    const stop = new AbortController();
    return from(this.upload(file, onProgress, faceCrop, condoId, stop.signal)).pipe(finalize(() => stop.abort()));
  }

  /** @param cep the eight digits of a postal code */
  consultarCEP(cep: string): Observable<CepAddress> {
    return this.http.get<Partial<CepAddress>>(`${OutsideServices.postalCodeUrl}ws/${cep}/json/`).pipe(
      timeout(5000),
      retry(2),
      map((answer) => new CepAddress(answer)),
      catchError(this.handleError),
    );
  }

  createAuthorizationHeader(headers = new HttpHeaders()): HttpHeaders {
    return headers.has('Authorization') ? headers : headers.set('Authorization', this.authorization());
  }

  readonly handleError = (failure: unknown): Observable<never> => {
    const error = AppError.build(failure);
    return throwError(() => error);
  };

  private authorization(): string {
    const { token, authorizationHeader } = this.session;
    return token ? `Bearer ${token}` : `Basic ${authorizationHeader}`;
  }

  private async upload(
    picked: UploadInput | Promise<UploadInput>,
    onProgress: ((event: ProgressEvent) => void) | undefined,
    faceCrop: boolean,
    condoId: string,
    signal: AbortSignal,
  ): Promise<File | undefined> {
    const input = await picked;
    const file = Array.isArray(input) ? input[0] : input;
    if (!file) {
      throw new Error('No file to upload');
    }
    const { fullPath, name = '', type } = typeof file === 'string' ? { fullPath: file, name: file, type: undefined } : file;
    const fileName = name.slice(name.lastIndexOf('/') + 1).replace(/\?[^?]*$/, '');
    const condo = condoId ? `condos/${condoId}/` : '';
    const answer = await transferFile(`${this.constants.getEndpoint()}${condo}files/upload${faceCrop ? '?faceCrop=true' : ''}`, {
      address: fullPath,
      fileName: fileName || `file${Date.now()}`,
      mimeType: type || (await import('@app/models/mime-types')).getMimeTypeFromFileName(name),
      authorization: this.authorization(),
      onProgress,
      signal,
    });
    const files = JSON.parse(answer) as Source[] | null;
    return files?.length ? new File(files[0]) : undefined;
  }
}
