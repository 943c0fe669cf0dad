import { keepSetting, readSetting } from '@app/device/settings';
import { Condo } from '@app/models/condo';

/** This phone's own text for the residents of a condo whose parcel has arrived. */
const keyOf = ({ _id }: Condo): string => `moradix:${_id}:deliveryDefaultMessage`;

export const usualMessage = ({ words }: Condo): string =>
  `Chegou encomenda para sua(seu) ${words.residence.singular}, compareça a portaria para retirá-la.`;

export const ownMessage = (condo: Condo): string => readSetting(keyOf(condo));

/** An empty text brings the usual one back. */
export const storeMessage = (condo: Condo, text: string): void => keepSetting(keyOf(condo), text);
