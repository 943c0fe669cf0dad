import { isWorker, User } from '@app/models/user';
import { Query } from '@app/util/query';

/**
 * Conditions that leave of the gate's records those of the person's own units; `field` is where a record names its unit.
 * Whoever works in the condo may read all others too. Residents get no more than their own anyway.
 */
export function ofOwnUnits(user: User | undefined, field: string): Query[] {
  if (!user || !isWorker(user)) {
    return [];
  }
  const own = user.getResidences().map(({ _id }) => ({ [field]: _id }));
  // Without any condition, everybody's would come.
  return own.length ? own : [{ _id: 'none' }];
}
