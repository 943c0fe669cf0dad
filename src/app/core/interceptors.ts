/*
 * Two steps that requests pass on their way out: one adds headers against caching, the other the
 * brand. Requests are immutable, so each step hands on a clone. The second also filters the
 * signed-in user's answer on its way back.
 */
import { HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { tap } from 'rxjs';
import { API_V1_URL, AppEnvironment } from '../../settings';

const V1_ADDRESS = API_V1_URL.replace(/^\w+:\/\//, '').replace(/\/$/, '');

/** Keeps the answers of the REST service out of every cache. */
export const noCacheInterceptor: HttpInterceptorFn = (request, next) => {
  const isOurs = request.url.includes(V1_ADDRESS) || request.url.includes('localhost');
  return next(
    isOurs
      ? request.clone({
          setHeaders: {
            'Cache-Control': 'no-cache',
            Pragma: 'no-cache',
            Expires: 'Sat, 01 Jan 2000 00:00:00 GMT',
          },
        })
      : request,
  );
};

const CONDO_LISTS = ['condos', 'condosAdmin', 'condosOwner', 'condosJanitor', 'condosRequester', 'condosGatekeeper'] as const;

type CondoLists = Partial<Record<(typeof CONDO_LISTS)[number], { whiteLabel?: string }[]>>;

/** Marks each request with this build's brand and keeps condos of other brands out of the signed-in user's lists. */
export const whiteLabelInterceptor: HttpInterceptorFn = (request, next) => {
  const { whiteLabel } = AppEnvironment;
  if (!whiteLabel) {
    return next(request);
  }
  const answers = next(request.clone({ setHeaders: { 'x-white-label': whiteLabel } }));
  // Matched with the params included, since the query may come in either part.
  if (!request.urlWithParams.includes('users/me?')) {
    return answers;
  }
  return answers.pipe(
    tap((event) => {
      // Progress and other events pass untouched; the body is changed in place before subscribers
      // get it.
      if (event instanceof HttpResponse && event.body) {
        const user = event.body as CondoLists;
        for (const list of CONDO_LISTS) {
          // An absent list becomes empty.
          user[list] = (user[list] ?? []).filter((condo) => condo?.whiteLabel === whiteLabel);
        }
      }
    }),
  );
};
