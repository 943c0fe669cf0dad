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

/** The condition for a field in which the text stands somewhere, in capitals or not. */
export function containing(text: string, toPattern = escapePattern): Query {
  return { $regex: toPattern(text), $options: 'i' };
}

/**
 * The condition for a moment that lies on one of these days here. `offered` is the last day that the page had on offer,
 * its today: picked, it means up to now, also on a page that has stood open since before midnight.
 */
export function withinDays(first: string, last: string, offered?: string): Query {
  const end = last === offered ? dayjs() : dayjs(last);
  return { $gte: dayjs(first).startOf('day').toDate(), $lte: end.endOf('day').toDate() };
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
