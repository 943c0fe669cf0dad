/*
 * Serves the dependents of a residence, with births checked, newcomers announced and personal
 * fields revealed only to managers, the family and, for the phone, the staff.
 */
import type { FastifyInstance } from 'fastify';
import { dependents } from '../records/dependents';
import { unitsOf } from '../records/residences';
import { MANAGERS, STAFF } from '../records/roles';
import { serve } from '../serving/resource';
import { announce, checkBirth, household } from './household';

export function serveDependents(app: FastifyInstance): void {
  // Spread first, so that whatever is set below wins over an entry of the same name.
  serve(app, {
    ...household('dependents'),
    collection: dependents,
    check: checkBirth,
    created: (ctx, dependent) => announce(ctx, 'DEPENDENT-NEW', 'Novo dependente', dependent.name ?? '', dependent),
    reveal: {
      fields: ['birthDate', 'phone', 'cpf', 'rg'],
      rights: [
        ...MANAGERS,
        ({ user }, { residence }) => unitsOf(user).includes(residence ?? ''),
        // The gate calls somebody of the family, as it may call every resident.
        (ctx) => ctx.params['field'] === 'phone' && ctx.is(...STAFF),
      ],
    },
  });
}
