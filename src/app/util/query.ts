import { HttpParams } from '@angular/common/http';
import qs from 'qs';

export type QueryValue = string | number | boolean | Date | undefined | Query | QueryValue[];

/** Conditions and options of a list request. For "no value" the service expects the text "null". */
export interface Query {
  [key: string]: QueryValue;
}

/** Writes a query object in bracket notation; the HTTP client encodes it, typed text included. */
export function toQuery(query: Query): HttpParams {
  return new HttpParams({ fromString: qs.stringify(query) });
}
