/*
 * Puts given records into the collections that they are listed under, then ties people to
 * residences. The links come last because they are made only where both the residence and the
 * person are found, whatever the order of the collections in the seed.
 */
import { newId, type Row, tableNamed } from '../engine/store';
import { residences } from '../records/residences';
import { users } from '../records/users';
import { joinUnit, requestUnit, setVoter } from '../resources/links';
import { hashed } from '../serving/accounts';

type Seed = Record<string, (Record<string, unknown> & Partial<Row>)[]>;

/** Loads plain records; people's passwords stand in them as typed. */
export async function loadSeed(seed: Seed): Promise<void> {
  // Keeps the promise for each distinct password, so that one shared by many people is hashed
  // once.
  const hashes = new Map<unknown, Promise<string>>();
  for (const [name, records] of Object.entries(seed)) {
    const table = tableNamed(name);
    if (!table) throw new Error(`the seed names an unknown collection "${name}"`);
    for (const values of records) {
      // The seed's own id and time, if given, replace the generated ones.
      const record = { _id: newId(), createdAt: new Date().toISOString(), ...values };
      if (name === 'users' && typeof values['password'] === 'string') {
        if (!hashes.has(values['password'])) hashes.set(values['password'], hashed(values['password']));
        Object.assign(record, { password: await hashes.get(values['password']) });
      }
      table.load(record._id, record);
    }
  }
  linkUp();
}

/** A seed may name a person's place in a residence on either side. */
function linkUp(): void {
  const each = (units: string[], people: string[], link: (unit: string, person: string) => void): void => {
    for (const unit of units) for (const id of people) if (residences.get(unit) && users.get(id)) link(unit, id);
  };
  // Loops over a copy of the list, so that linking can change the collection meanwhile.
  for (const { _id, requesters, users: people, voter } of [...residences.all()]) {
    each([_id], requesters, requestUnit);
    each([_id], people, joinUnit);
    each([_id], voter ? [voter] : [], setVoter);
  }
  for (const { _id, residencesRequester, residencesUser, residencesVoter } of [...users.all()]) {
    each(residencesRequester, [_id], requestUnit);
    each(residencesUser, [_id], joinUnit);
    each(residencesVoter, [_id], setVoter);
  }
}
