import { FactoryProvider, inject, Injectable, signal } from '@angular/core';
import { defer, finalize, Observable } from 'rxjs';

/**
 * How many files are on their way to a form: `app-form` waits for them, the file pickers inside count them. Whatever frames
 * `app-form` names `COUNTS_UPLOADS` among its providers too: the fields that it is given find only what it provides.
 */
@Injectable()
export class Uploads {
  readonly running = signal(0);

  /** Counts an upload of the page's own, as long as it's on its way. */
  count<T>(upload: Observable<T>): Observable<T> {
    return defer(() => {
      this.running.update((running) => running + 1);
      return upload.pipe(finalize(() => this.running.update((running) => running - 1)));
    });
  }
}

/** The count of the outermost frame, which all of them share. */
export const COUNTS_UPLOADS: FactoryProvider = {
  provide: Uploads,
  useFactory: () => inject(Uploads, { skipSelf: true, optional: true }) ?? new Uploads(),
};
