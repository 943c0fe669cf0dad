import { Condo } from '@app/models/condo';
import { FaqContentItem } from '@app/models/faq';
import { OutsideServices } from '../../../../settings';

/** The condo's own words for itself and its people; in capitals as part of a name on the screen. */
export interface Words {
  condo: string;
  CONDO: string;
  resident: string;
  residents: string;
  RESIDENT: string;
  RESIDENTS: string;
  RESIDENCE: string;
  RESIDENCES: string;
}

export function wordsOf({ words, customLabels }: Condo): Words {
  const condo = words.condo.singular;
  const { singular, plural } = words.resident;
  return {
    condo,
    CONDO: condo.toUpperCase(),
    resident: singular,
    residents: plural,
    RESIDENT: singular.toUpperCase(),
    RESIDENTS: customLabels?.resident?.plural ? plural.toUpperCase() : 'CONDÔMINO',
    RESIDENCE: words.residence.singular.toUpperCase(),
    RESIDENCES: words.residence.plural.toUpperCase(),
  };
}

interface Picture {
  url: string;
}

/** A screen of the app: `scripts/help-pictures.mjs` knows the way there. */
export const picture = (name: string): Picture => ({ url: `${OutsideServices.manualPicturesUrl}${name}.webp` });

/** The items of an answer: its paragraphs, and the pictures between them. */
export const answer = (...parts: (string | Picture)[]) =>
  parts.map((part) =>
    typeof part === 'string' ? { text: part, type: FaqContentItem.TYPE_TEXT } : { url: part.url, type: FaqContentItem.TYPE_IMAGE },
  );

/** A paragraph that ends in a list. */
export const list = (text: string, ...entries: string[]): string => [text, ...entries.map((entry) => `\t- ${entry}`)].join('\n');
