import { digitsOf } from '@app/util/formatters';
import { nameConditions, searchWords, VOWELS } from '@app/util/name-search';
import { containing, Query } from '@app/util/query';
import { FILE } from '@app/util/selections';
import { stripAccents } from '@app/util/texts';
import { formattedImportedPhone } from './phone-import';

const LETTERS = { ...VOWELS, c: '[c, ç]' };
/** The accents that `LETTERS` finds. A name with another one, such as "Antônio", is looked for as it was typed. */
const FOUND_ACCENTS = /[áàäãâéëêíïóöòõúüùç]/g;

/** What the gate's lists and forms show of a contact. */
export const CONTACT_DETAILS = [
  { path: 'picture', select: 'thumbnail url' },
  { path: 'ids.pictures', select: FILE },
  { path: 'condoVehicles', select: 'plate model type brand color pictures', populate: { path: 'pictures', select: FILE } },
];

export function contactPage(page: number, limit: number, $populate: Query[]): Query {
  return { $populate, deleted: false, $sort: 'firstName lastName', $page: page, $limit: limit };
}

/** A text with a digit is part of a document's number; of any other, each word stands in one of the names. */
export function contactFilter(text: string): Query {
  if (!text) {
    return {};
  }
  return /\d/.test(text)
    ? documentFilter(text)
    : {
        $and: nameConditions(
          searchWords(text, (word) => word.replace(FOUND_ACCENTS, (letter) => stripAccents(letter))),
          LETTERS,
        ),
      };
}

/** For a number that no document holds as it was typed: its digits, in documents and phones. That of an RG may end with an X. */
export function numberFilter(text: string): Query | undefined {
  const digits = digitsOf(text);
  const isNumber = digits && !/\p{L}/u.test(text.replace(/x\s*$/i, ''));
  return isNumber ? { $or: [documentFilter(digits), { phones: { $regex: formattedImportedPhone(text) } }] } : undefined;
}

function documentFilter(number: string): Query {
  return { ids: { $elemMatch: { number: containing(number) } } };
}
