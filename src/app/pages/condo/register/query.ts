import { FILE } from '@app/util/selections';

/** How the condo-wide registers of people and pets are read. */
export const WITH_PICTURE_AND_RESIDENCE = [
  {
    '$populate[0][path]': 'picture',
    '$populate[0][select]': FILE,
    '$populate[1][path]': 'residence',
    '$populate[1][select]': 'identification condo block identification number address lot',
    $sort: 'name',
  },
];
