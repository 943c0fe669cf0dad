import { Injectable, signal } from '@angular/core';

/**
 * How many files are on their way to a form: `app-form` provides it, the file pickers inside count in it. A component
 * that frames `app-form` itself provides it too, for the fields that it is given.
 */
@Injectable()
export class Uploads {
  readonly running = signal(0);
}
