import type { Question } from '@app/core/dialogs';
import type { CustomLabels } from '@app/models/condo';
import type { ResidenceRole } from '@app/models/residence-role';
import type { User } from '@app/models/user';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';

type Unit = Pick<PickedResidence, 'identification' | 'voter'>;
/** Whoever is only being registered has no id yet. */
interface Newcomer {
  _id?: string;
  firstName: string;
  lastName: string;
}

/** Stands before a question by which somebody comes into a unit: the present owner may lose it. */
export const lossBy = (role: ResidenceRole | undefined, { _id }: Newcomer, owner?: User | null): string =>
  owner && owner._id !== _id && role && role !== 'RESIDENT_ONLY' ? `${owner.fullName} deixará de ser o proprietário. ` : '';

/** Asked before somebody takes a unit over; one without an owner is given without a question. */
export function takeover(unit: Unit, newcomer: Newcomer, { residence }: CustomLabels): Question | undefined {
  const loss = lossBy('OWNER_ONLY', newcomer, unit.voter);
  return loss
    ? {
        title: 'Alterar proprietário',
        subTitle: 'Cuidado',
        destructive: true,
        message: `${loss}Você realmente deseja definir ${newcomer.firstName} ${newcomer.lastName} como proprietário da(o) ${residence.singular} ${unit.identification}?`,
      }
    : undefined;
}
