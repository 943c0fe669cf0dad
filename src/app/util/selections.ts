/** What requests ask for of the records that come along with others, for `select` and `$populate`. */
export const NAME = 'firstName lastName';
export const FILE = 'url thumbnail type format name';
export const FILE_OR_VIDEO = `${FILE} videoThumbnail`;
export const PICTURE = { path: 'picture', select: FILE };
/** Somebody with their face. A reference only comes along where it's selected too. */
export const PERSON = { select: `${NAME} picture`, populate: [PICTURE] };
export const AUTHOR = { path: 'createdBy', ...PERSON };
export const UNIT = { path: 'residence', select: 'identification' };
