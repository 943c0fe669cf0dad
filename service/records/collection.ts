import type { Fields } from '../engine/fields';
import { type Keys, type RecordOf, Table, tableNamed } from '../engine/store';
import type { User } from './person';

export interface Reader {
  readonly user: User;
  /** The address under which the reader reaches the service. */
  readonly base: string;
  /** Those of the path, where it is a request that is answered. */
  readonly params?: Readonly<Record<string, string | undefined>>;
}

/** `CHANGES` of the app holds these names. */
type Followed = `${
  | 'ACCESSES'
  | 'ADS'
  | 'CONTACTS'
  | 'DEPENDENTS'
  | 'DEVICE-REQUESTS'
  | 'FAQS'
  | 'FINANCES'
  | 'GATE-NOTEBOOK'
  | 'GATE-RECORD'
  | 'KEYS'
  | 'LOST-AND-FOUNDS'
  | 'MAINTENANCE'
  | 'MAINTENANCE-TICKETS'
  | 'PETS'
  | 'POST'
  | 'RATINGS'
  | 'RESERVATION-LOCALS'
  | 'RESERVATIONS'
  | 'UNIT'
  | 'VEHICLES'
  | 'VIRTUAL-KEYS'}-CHANGED`;

interface Options<R> extends Keys {
  /** Whom a record is shown to; without it, the approved people of the record's condo. */
  readable?: (reader: Reader, record: R) => boolean;
  /** Who may point to a record in a body, where that isn't everybody who may read it. */
  nameable?: (reader: Reader, record: R) => boolean;
  /** Whom a record's personal values are shown to unmasked. */
  clear?: (reader: Reader, record: R) => boolean;
  /**
   * The name under which the apps hear that a record is new, changed or gone: the lists that stand open there follow. A
   * function gets the record, and how it was before if it has only changed.
   */
  followed?: Followed | ((record: R, before: R | undefined) => Followed | undefined);
  /** Whether the condo's staff may reveal the record's masked values, and search for parts of them; without it, always. */
  confides?: (record: R, condo: string) => boolean;
  /** What of a record a reader may know, where that isn't all of it: answers show no more, and filters and orders look at no more. */
  known?: (reader: Reader, record: R) => Partial<R>;
}

/** Records that people get to see, and what of them. */
export class Collection<F extends Fields> extends Table<F> {
  constructor(
    name: string,
    fields: F,
    readonly options: Options<RecordOf<F>> = {},
  ) {
    super(name, fields, options);
  }
}

/** The collection to which a reference points. */
export function collectionNamed(name: string) {
  const table = tableNamed(name);
  return table instanceof Collection ? table : undefined;
}
