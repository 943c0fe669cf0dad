import { Observable, tap } from 'rxjs';
import { ResponseError } from '@app/models/app-error';
import { changesOf, isSame, wholeWithChanges } from '@app/util/changes';
import { Once } from './once';

/** Changes on their way to the service. */
interface Sending {
  /** By what the service knows a second try. */
  query: string;
  /** As they come out of the `latest` record, where that is given. */
  changes(latest?: object): object;
  /** The same request, whose outcome the draft takes down. */
  noting<T>(request: Observable<T>): Observable<T>;
}

/**
 * What a form makes of a record: a new one, or another state of one that the service holds. It knows what the form opened
 * with, what it holds now and what it has sent. So an answer may get lost, the form may be changed and sent again, and others
 * may change the same record meanwhile: the clients of the REST service send it as it has to be then.
 */
export class Draft<T extends object = object> {
  /** What the record may hold on the form's account: what it opened with, and what it has sent since without an answer. */
  formers: readonly T[] = [];
  /** Marks the changes that have no answer yet. */
  private tries = new Once();

  /**
   * @param read the record as the form has it now and as the service takes it
   * @param once by what the service knows a new record, where that outlives the form
   */
  constructor(
    readonly read: () => T,
    readonly once = new Once(),
  ) {}

  /** To be called once the form shows the record that it is to change. */
  start(opened: T = this.read()): this {
    this.formers = [opened];
    return this;
  }

  /** Takes in what has come of the record since: that isn't a change, nor was it one when it was sent as the form had found it. */
  learn(values: Partial<T>): void {
    const [opened = {} as T] = this.formers;
    const isUntouched = (former: T, name: string) => isSame(former[name as keyof T], opened[name as keyof T]);
    const present = (former: T) => Object.fromEntries(Object.entries(values).filter(([name]) => isUntouched(former, name)));
    this.formers = [opened, ...this.formers.slice(1)].map((former) => ({ ...former, ...present(former) }));
  }

  /** What the form has changed, as it comes out of the `latest` record, where that is given. */
  changes(latest?: object): Partial<T> {
    return this.compare(this.formers, this.read(), latest);
  }

  protected compare(formers: readonly T[], record: T, latest?: object): Partial<T> {
    return changesOf(formers, record, latest) as Partial<T>;
  }

  /** The whole record, where the service takes no less: what wasn't changed here is as in the `latest`. */
  over(latest?: Partial<T>): T {
    return wholeWithChanges(latest, this.formers, this.read());
  }

  /** The same draft where the service takes the record in another form. */
  as<U extends object>(form: (record: T) => U): Draft<U> {
    return new Draft(() => form(this.read()), this.once);
  }

  /** Takes down what goes out now: unless it's refused, the record may hold it. */
  send(): Sending {
    const [formers, record] = [this.formers, this.read()];
    this.formers = [...formers, record];
    return {
      query: this.tries.queryForForm(record),
      changes: (latest) => this.compare(formers, record, latest),
      noting: (request) =>
        request.pipe(
          tap({
            next: () => {
              this.tries = new Once();
              this.formers = [record];
            },
            error: (error) => {
              if (error instanceof ResponseError) this.formers = this.formers.filter((one) => one !== record);
            },
          }),
        ),
    };
  }
}
