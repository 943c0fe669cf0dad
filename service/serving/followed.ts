import { onWritten } from '../engine/disk';
import { Collection } from '../records/collection';
import { signedInAs } from '../records/person';
import { users } from '../records/users';
import { isShown } from './present';
import { listeners, push } from './push';

/** The most records of a kind that are named one by one. Without a name, any may be another. */
const MOST = 20;

/** Tells open apps in silence of every record that is new, changed or gone, so that the lists on their screens follow. */
export function tellOfChanges(): void {
  onWritten((written) => {
    const changes = written.flatMap(({ table: collection, id, before }) => {
      const record = collection.get(id);
      // The service's own tables are on no screen, nor was what is new and already gone again.
      if (!(collection instanceof Collection) || (!record && !before)) return [];
      const { followed } = collection.options;
      const type = typeof followed === 'function' ? followed(record ?? before, record && before) : followed;
      return type ? [{ collection, id, type, states: [before, record].filter(Boolean) }] : [];
    });
    if (changes.length === 0) return;
    for (const person of listeners()) {
      const user = users.get(person);
      if (!user) continue;
      const reader = { user: signedInAs(user), base: '' };
      const seen = changes.filter(({ collection, states }) => states.some((state) => isShown(collection, state, reader)));
      for (const type of new Set(seen.map((change) => change.type))) {
        const ids = seen.flatMap((change) => (change.type === type ? [change.id] : []));
        for (const record of ids.length > MOST ? [undefined] : ids) push(person, () => ({ additionalData: { type, record } }));
      }
    }
  });
}
