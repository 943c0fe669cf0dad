import { containing, Query } from '@app/util/query';

/** People say "Condomínio Residencial Aurora", and the condo is called "Edifício Aurora", or the other way round. */
const COMMON_WORDS = /^(cond(om[ií]nio)?|conj(unto)?|ed(if[ií]cio)?|pr[eé]dio|res(idencial)?|d[aeo]s?|e)\.?$/i;

/** The condition for condos whose name holds the typed words, in any order. Common ones only count where there are no others. */
export function namedBy(text: string, toPattern: (word: string) => string): Query {
  const words = text.split(/\s+/).filter(Boolean);
  const telling = words.filter((word) => !COMMON_WORDS.test(word));
  return { $and: (telling.length ? telling : words).map((word) => ({ name: containing(word, toPattern) })) };
}
