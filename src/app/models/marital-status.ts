/**
 * Lists the marital statuses by codes equal to their names, with a Portuguese label for each.
 */
export enum MaritalStatus {
  SINGLE = 'SINGLE',
  MARRIED = 'MARRIED',
  SEPARATED = 'SEPARATED',
  DIVORCED = 'DIVORCED',
  WIDOWER = 'WIDOWER',
}

export const MaritalStatusLabel: Readonly<Record<MaritalStatus, string>> = {
  SINGLE: 'Solteiro',
  MARRIED: 'Casado',
  SEPARATED: 'Separado',
  DIVORCED: 'Divorciado',
  WIDOWER: 'Viúvo',
};
