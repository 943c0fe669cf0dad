import { hashed } from '../engine/accounts';
import { collectionNamed, newId, type Row } from '../engine/store';
import { residences } from '../records/residences';
import { users } from '../records/users';

type Seed = Record<string, (Record<string, unknown> & Partial<Row>)[]>;

/** Loads plain records; people's passwords stand in them as typed. */
export async function loadSeed(seed: Seed): Promise<void> {
  const hashes = new Map<unknown, Promise<string>>();
  for (const [name, records] of Object.entries(seed)) {
    const collection = collectionNamed(name);
    if (!collection) throw new Error(`the seed names an unknown collection "${name}"`);
    for (const values of records) {
      const record = { _id: newId(), createdAt: new Date().toISOString(), ...values };
      if (name === 'users' && typeof values['password'] === 'string') {
        if (!hashes.has(values['password'])) hashes.set(values['password'], hashed(values['password']));
        Object.assign(record, { password: await hashes.get(values['password']) });
      }
      collection.load(record._id, record);
    }
  }
  linkUp();
}

/** A seed may name a person's place in a residence on either side. */
function linkUp(): void {
  const sides = [
    ['residencesUser', 'users'],
    ['residencesRequester', 'requesters'],
  ] as const;
  for (const [own, theirs] of sides) {
    const units = new Map<string, Set<string>>();
    const link = (unit: string, user: string): unknown => (units.get(unit) ?? units.set(unit, new Set()).get(unit)!).add(user);
    for (const residence of residences.all()) for (const user of residence[theirs]) link(residence._id, user);
    for (const user of users.all()) for (const unit of user[own]) link(unit, user._id);
    const people = new Map<string, string[]>();
    for (const [unit, ids] of units) {
      residences.load(unit, { ...residences.get(unit)!, [theirs]: [...ids] });
      for (const id of ids) (people.get(id) ?? people.set(id, []).get(id)!).push(unit);
    }
    for (const [id, list] of people) users.load(id, { ...users.get(id)!, [own]: list });
  }
  for (const { _id, voter } of [...residences.all()]) {
    const user = users.get(voter);
    if (user && !user.residencesVoter.includes(_id)) users.load(user._id, { ...user, residencesVoter: [...user.residencesVoter, _id] });
  }
  for (const user of [...users.all()]) {
    for (const unit of user.residencesVoter) if (residences.get(unit)?.voter !== user._id) residences.load(unit, { ...residences.get(unit)!, voter: user._id });
  }
}
