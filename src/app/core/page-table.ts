import { InputSignal, Type } from '@angular/core';

/** Every page by its name. `pages.ts` adds them: it stands above this folder, which is why nothing here imports it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Pages {}

export type PageName = keyof Pages;

type PageOf<N extends PageName> = Pages[N] extends { load: () => Promise<Record<N, Type<infer T>>> } ? T : never;

interface Entry {
  segment: string;
  load: () => Promise<unknown>;
  below?: string;
}

let table = {} as Record<PageName, Entry>;
const segments = new Map<unknown, string>();
const brought: Partial<Record<PageName, Type<unknown>>> = {};

/** @param loaded pages whose code came with the start, so that it isn't asked for again */
export function registerPages(pages: Pages, loaded: typeof brought = {}): void {
  table = pages as typeof table;
  Object.assign(brought, loaded);
}

/** The class of a page; its code comes on first use. */
export async function loadPage(name: PageName): Promise<Type<unknown>> {
  const component = (brought[name] ??= ((await table[name].load()) as Record<string, Type<unknown>>)[name]);
  segments.set(component, table[name].segment);
  return component;
}

/** The part of the address of a page that has been loaded. */
export const segmentOf = (component: unknown): string => segments.get(component) ?? '';

export const pageAt = (segment: string): PageName | undefined =>
  (Object.keys(table) as PageName[]).find((name) => segment && table[name].segment === segment);

/** The page that leads to this one where no tile does, mostly itself. */
export const pageBelow = (name: PageName): PageName => (table[name].below ?? name) as PageName;

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Inputs<T> = { [K in keyof T as T[K] extends InputSignal<any> ? K : never]: T[K] extends InputSignal<infer V> ? V : never };
type CanMiss<V> = undefined extends V ? true : [V] extends [boolean | readonly unknown[]] ? true : false;
type Optional<T> = { [K in keyof T as CanMiss<T[K]> extends true ? K : never]?: T[K] };
type Needed<T> = { [K in keyof T as CanMiss<T[K]> extends true ? never : K]: T[K] };

/**
 * The parameters that a page takes. An opener that leaves out a needed one doesn't build. By the types alone an
 * `input.required` is like an `input` with a default, so this counts: switches and lists can always be left out,
 * anything else where its type has `undefined`. An optional text of a page is `input<string>()`, not `input('')`.
 */
type PageParams<N extends PageName> = Optional<Inputs<PageOf<N>>> & Needed<Inputs<PageOf<N>>>;

/** The parameters as the last arguments of a call: they can be left out where the page needs none. */
export type PageArguments<N extends PageName, More extends unknown[] = []> =
  Partial<PageParams<N>> extends PageParams<N> ? [params?: PageParams<N>, ...more: More] : [params: PageParams<N>, ...more: More];

/** What a page hands to its opener when it closes: the type of its `page = injectPage<Result>()`. */
export type PageResult<N extends PageName> = PageOf<N> extends { page: { close(result?: infer R): Promise<void> } } ? R : unknown;
