import { PICTURE } from '@app/util/selections';

/** How the condo-wide registers of people and pets are read. */
export const WITH_PICTURE_AND_RESIDENCE = {
  $populate: [PICTURE, { path: 'residence', select: 'identification condo block number address lot' }],
  $sort: 'name',
};
