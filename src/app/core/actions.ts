import { inject, Injectable, linkedSignal, WritableSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom, Observable, Subject, timeout } from 'rxjs';
import { onceOnline } from '@app/device/connection';
import { AppError, ResponseError } from '@app/models/app-error';
import { Dialogs, Question } from './dialogs';
import { Change, onChange } from './events';
import { topPage } from './overlays';

export interface Failure {
  /** The title, or "" for an alert without one. */
  title?: string;
  subTitle?: string;
  message?: string;
  button?: string;
}

export interface Action<T> {
  confirm?: Question;
  /** The text of the overlay that covers the screen, or "" for a spinner alone. Without it, the page shows the progress itself. */
  loading?: string;
  request: () => Observable<T>;
  /** Milliseconds; 0 waits for ever. */
  timeout?: number;
  /** The toast after success. */
  success?: string | ((result: T) => string);
  successDuration?: number;
  /**
   * What to say after a failure: a text for a toast, or an alert, in which the error's own texts come first. A function
   * chooses by the error, and may return nothing when all is said. `false` says nothing. An error that no second try
   * can mend always speaks for itself.
   */
  failure?: string | Failure | false | ((error: AppError) => string | Failure | void);
  failureDuration?: number;
}

export type Outcome<T> = { done: true; value: T } | { done: false; error?: AppError };

/** Runs what a user asked for: question, overlay, request with its time-out, then a toast or an alert. */
@Injectable({ providedIn: 'root' })
export class Actions {
  private readonly dialogs = inject(Dialogs);

  /**
   * What is on screen no longer holds: somebody left the page before its action succeeded or after its answer got lost,
   * tried something with a record that others had changed, or comes back to the phone after a long time.
   */
  readonly recordsOutdated = new Subject<void>();
  /** Pages whose last action may have been done, though nobody has heard of it: whoever gives up there finds it in the lists. */
  private readonly unanswered = new WeakSet<Element>();

  async run<T>(action: Action<T>): Promise<Outcome<T>> {
    if (action.confirm && !(await this.dialogs.confirm(action.confirm))) {
      return { done: false };
    }
    const page = topPage();
    let isLeft = false;
    const leave = () => {
      isLeft = true;
      if (this.unanswered.delete(page)) this.recordsOutdated.next();
    };
    page.addEventListener('ionViewWillLeave', leave, { once: true });
    const loading = action.loading === undefined ? undefined : this.dialogs.loading(action.loading);
    try {
      const value = await firstValueFrom(withTimeout(action.request(), action.timeout), { defaultValue: undefined as T });
      this.unanswered.delete(page);
      await loading?.dismiss();
      if (action.success) {
        void this.dialogs.success(typeof action.success === 'string' ? action.success : action.success(value), action.successDuration);
      }
      if (isLeft) {
        this.recordsOutdated.next();
      }
      return { done: true, value };
    } catch (failure) {
      const error = AppError.build(failure);
      await loading?.dismiss();
      const isAnswered = error instanceof ResponseError;
      if (!isAnswered) {
        this.unanswered.add(page);
      }
      if (error.isFinal || (isLeft && !isAnswered)) {
        this.recordsOutdated.next();
      }
      await this.report(error, action);
      return { done: false, error };
    }
  }

  private async report(error: AppError, { failure, failureDuration }: Pick<Action<unknown>, 'failure' | 'failureDuration'>): Promise<void> {
    if (failure === false) {
      return;
    }
    const { messageTitle: title, message, isFinal } = error;
    const own: string | Failure | void =
      typeof failure === 'string'
        ? failure
        : typeof failure === 'function'
          ? failure(error)
          : { ...failure, title: title || failure?.title, message: message || failure?.message };
    const texts = own && isFinal ? (typeof own === 'string' ? message : { title, message }) : own;
    if (typeof texts === 'string') {
      void this.dialogs.failure(texts, isFinal ? 4000 : failureDuration);
    } else if (texts) {
      await this.dialogs.alert({
        title: texts.title ?? 'Ops...',
        subTitle: texts.subTitle,
        message: texts.message || (texts.subTitle ? '' : 'Não foi possível concluir. Tente novamente.'),
        buttons: [texts.button ?? 'Ok'],
      });
    }
  }
}

/** Reads records again whenever `recordsOutdated` emits. */
export function refreshAfterLateActions(refresh: () => void): void {
  inject(Actions).recordsOutdated.pipe(takeUntilDestroyed()).subscribe(refresh);
}

/**
 * The record that a page was opened with, as it stands by now: it is read again whenever `recordsOutdated` emits, after the
 * `change` of others, and once it is set to what a form has shown. One that can't be read stays as it was. To be called among
 * the page's fields.
 */
export function followRecord<T extends { _id: string }>(
  opened: () => T,
  read: (id: string) => Observable<T>,
  change?: Change,
): WritableSignal<T> {
  const record = linkedSignal(opened);
  const { set } = record;
  const renew = async () => {
    const present = await upToDate(() => read(record()._id), record);
    if (present) set(present);
  };
  const show = (saved: T) => {
    set(saved);
    void renew();
  };
  refreshAfterLateActions(() => void renew());
  if (change) {
    onChange([change], (ids) => (!ids || ids.has(record()._id)) && void renew());
  }
  return Object.assign(record, { set: show });
}

/** The time-out that almost every request of the app has. */
export function withTimeout<T>(request: Observable<T>, milliseconds = 10_000): Observable<T> {
  return milliseconds ? request.pipe(timeout({ each: milliseconds, with: () => AppError.throwTimeoutError() })) : request;
}

/** What the service holds by now, for what follows in silence: nobody would ask again, so it comes once there is a line. */
export function latestOf<T>(request: Observable<T>, milliseconds?: number): Promise<T | undefined> {
  return firstValueFrom(withTimeout(request, milliseconds).pipe(onceOnline())).catch(() => undefined);
}

/** The same for what is also changed here: an answer from before such a change would take it back, so it's asked for again. */
export async function upToDate<T>(request: () => Observable<T>, shown: () => unknown, milliseconds?: number): Promise<T | undefined> {
  for (;;) {
    const before = shown();
    const latest = await latestOf(request(), milliseconds);
    if (latest === undefined || shown() === before) {
      return latest;
    }
  }
}

/** The answer of a request within its time-out; whoever asks reports the failure. */
export function answerOf<T>(request: Observable<T>, milliseconds?: number): Promise<T> {
  return firstValueFrom(withTimeout(request, milliseconds));
}
