/*
 * Holds one state at a time as a number in an Angular signal, so that templates and computed
 * values which ask for it are updated when it changes. The `setAs` methods write through the
 * `status` setter and the `is` methods read through its getter, so both ends meet in the same
 * signal. Setting a state replaces the former one, with no check of which may follow which.
 */
import { signal } from '@angular/core';

/** The state of a screen or of one request. A new one is in no state at all. */
export class Status {
  /**
   * The codes start at 1, so a state that was set is truthy and differs from the undefined of a
   * new object. Each must stay unique, or two `is` methods would answer true together.
   */
  static readonly ERROR = 1;
  static readonly SUCCESS = 2;
  static readonly DOWNLOADING = 3;
  static readonly UPLOADING = 4;
  static readonly CREATING = 5;
  static readonly EDITING = 6;
  static readonly PICKING = 7;
  static readonly DONE = 8;
  static readonly CANCELED = 9;
  static readonly REFRESHING = 10;
  static readonly PROCESSING = 11;
  static readonly FORBIDDEN = 12;
  /**
   * A state that has to be set: a new object isn't UNLOADED, and `isUnloaded()` is false for it.
   */
  static readonly UNLOADED = 13;
  static readonly NOT_FOUND = 14;
  static readonly NO_ACCESS = 15;
  static readonly INVALID = 16;
  static readonly VALID = 17;
  static readonly INFINITING = 18;

  /**
   * Private, so that changes from outside pass through the setter.
   */
  private readonly current = signal<number | undefined>(undefined);

  get status(): number | undefined {
    return this.current();
  }

  /**
   * Setting the number that is already there notifies nobody, as signals compare old and new.
   * Setting undefined takes the object back to no state.
   */
  set status(status: number | undefined) {
    this.current.set(status);
  }

  setAsError(): void {
    this.status = Status.ERROR;
  }

  isError(): boolean {
    return this.status === Status.ERROR;
  }

  setAsSuccess(): void {
    this.status = Status.SUCCESS;
  }

  isSuccess(): boolean {
    return this.status === Status.SUCCESS;
  }

  /** What was loaded last has come, or hasn't. */
  isSettled(): boolean {
    // Only these two count: DONE, NOT_FOUND or FORBIDDEN leave it false, and so does a new object.
    return this.isSuccess() || this.isError();
  }

  setAsDownloading(): void {
    this.status = Status.DOWNLOADING;
  }

  isDownloading(): boolean {
    return this.status === Status.DOWNLOADING;
  }

  setAsUploading(): void {
    this.status = Status.UPLOADING;
  }

  isUploading(): boolean {
    return this.status === Status.UPLOADING;
  }

  setAsCreating(): void {
    this.status = Status.CREATING;
  }

  isCreating(): boolean {
    return this.status === Status.CREATING;
  }

  setAsEditing(): void {
    this.status = Status.EDITING;
  }

  isEditing(): boolean {
    return this.status === Status.EDITING;
  }

  setAsPicking(): void {
    this.status = Status.PICKING;
  }

  isPicking(): boolean {
    return this.status === Status.PICKING;
  }

  /**
   * Apart from SUCCESS: after this call `isSuccess()` and `isSettled()` are false.
   */
  setAsDone(): void {
    this.status = Status.DONE;
  }

  isDone(): boolean {
    return this.status === Status.DONE;
  }

  setAsCanceled(): void {
    this.status = Status.CANCELED;
  }

  isCanceled(): boolean {
    return this.status === Status.CANCELED;
  }

  /**
   * Replaces a former SUCCESS, so `isSuccess()` is false until it is set again.
   */
  setAsRefreshing(): void {
    this.status = Status.REFRESHING;
  }

  isRefreshing(): boolean {
    return this.status === Status.REFRESHING;
  }

  setAsProcessing(): void {
    this.status = Status.PROCESSING;
  }

  isProcessing(): boolean {
    return this.status === Status.PROCESSING;
  }

  setAsForbidden(): void {
    this.status = Status.FORBIDDEN;
  }

  isForbidden(): boolean {
    return this.status === Status.FORBIDDEN;
  }

  setAsUnloaded(): void {
    this.status = Status.UNLOADED;
  }

  isUnloaded(): boolean {
    return this.status === Status.UNLOADED;
  }

  setAsNotFound(): void {
    this.status = Status.NOT_FOUND;
  }

  isNotFound(): boolean {
    return this.status === Status.NOT_FOUND;
  }

  /**
   * A code of its own beside FORBIDDEN; neither check answers for the other.
   */
  setAsNoAccess(): void {
    this.status = Status.NO_ACCESS;
  }

  isNoAccess(): boolean {
    return this.status === Status.NO_ACCESS;
  }

  setAsInvalid(): void {
    this.status = Status.INVALID;
  }

  isInvalid(): boolean {
    return this.status === Status.INVALID;
  }

  setAsValid(): void {
    this.status = Status.VALID;
  }

  /**
   * Not the opposite of `isInvalid()`: before either is set, both are false.
   */
  isValid(): boolean {
    return this.status === Status.VALID;
  }

  setAsInfiniting(): void {
    this.status = Status.INFINITING;
  }

  isInfiniting(): boolean {
    return this.status === Status.INFINITING;
  }
}
