import { HttpParams } from '@angular/common/http';
import dayjs from './dayjs';

export type QueryValue = string | number | boolean | Date | undefined | Query | QueryValue[];

/** Conditions and options of a list request. For "no value" the service expects the text "null". */
export interface Query {
  [key: string]: QueryValue;
}

/** Writes a query object in bracket notation; the HTTP client encodes it, typed text included. */
export function toQuery(query: Query): HttpParams {
  const pairs = Object.entries(query).flatMap(([key, value]) => leaves(key, value));
  return new HttpParams({ fromObject: Object.fromEntries(pairs) });
}

/** A pattern that finds the text as it was typed. */
export function escapePattern(text: string): string {
  return text.replace(/[\\^$.*+?()[\]{}|]/g, String.raw`\$&`);
}

/** The condition for a field in which the text stands somewhere, in capitals or not. Phones leave a blank behind each word that they propose. */
export function containing(text: string, toPattern = escapePattern): Query {
  return { $regex: toPattern(text.trim()), $options: 'i' };
}

/** The condition for a moment that lies on one of these days here. */
export function withinDays(first: string, last: string): Query {
  return { $gte: dayjs(first).startOf('day').toDate(), $lte: dayjs(last).endOf('day').toDate() };
}

function leaves(path: string, value: QueryValue): [string, string][] {
  if (value === undefined) {
    return [];
  }
  if (value instanceof Date) {
    return [[path, value.toISOString()]];
  }
  return typeof value === 'object'
    ? Object.entries(value).flatMap(([key, inner]) => leaves(`${path}[${key}]`, inner))
    : [[path, String(value)]];
}
