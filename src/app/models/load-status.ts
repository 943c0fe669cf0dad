/**
 * Tells apart a finished, first, repeated and failed load; `Success` is 0, thus falsy.
 */
export enum LoadStatus {
  Success,
  Downloading,
  Refreshing,
  Error,
}
