/*
 * Runs `ofOwnUnits` for a resident, a janitor and an administrator of condo c1, each with a list
 * of own units, and compares the conditions that come back.
 */
import { User } from '@app/models/user';
import { ofOwnUnits } from './own-units';

it.each([
  ['a resident needs no condition', 'condos', ['r1'], []],
  ['a janitor who lives here gets the own ones', 'condosJanitor', ['r1', 'r2'], [{ residence: 'r1' }, { residence: 'r2' }]],
  ['an administrator from outside gets none', 'condosAdmin', [], [{ _id: 'none' }]],
])('%s', (_, role, units, conditions) => {
  const residencesUser = units.map((_id) => ({ _id, condo: 'c1' }));
  expect(ofOwnUnits(new User({ [role]: [{ _id: 'c1' }], residencesUser, defaultCondo: { _id: 'c1' } }), 'residence')).toEqual(conditions);
});
