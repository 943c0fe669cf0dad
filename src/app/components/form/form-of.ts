import { computed, Signal, untracked } from '@angular/core';

/** The form of a record. It begins anew with another record, and with nothing else that changes while somebody types. */
export function formOf<T, Form>(record: () => T, build: (record: T) => Form): Signal<Form> {
  return computed(() => {
    const opened = record();
    return untracked(() => build(opened));
  });
}
