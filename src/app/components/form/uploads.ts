import { Injectable, signal } from '@angular/core';
import { defer, finalize, Observable } from 'rxjs';

/**
 * How many files are on their way to a form: `app-form` provides it, the file pickers inside count in it. A component
 * that frames `app-form` itself provides it too, for the fields that it is given.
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
