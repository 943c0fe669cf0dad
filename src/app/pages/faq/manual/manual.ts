/*
 * Puts the whole manual together for one condo. The condo is first reduced to its words, and the
 * section builders then turn those same words into questions, which are wrapped in titled
 * sections.
 */
import { Condo } from '@app/models/condo';
import { FaqSection } from '@app/models/faq';
import { ad } from './ad';
import { document } from './document';
import { finance } from './finance';
import { gate } from './gate';
import { general } from './general';
import { occurrence } from './occurrence';
import { reservation } from './reservation';
import { residence } from './residence';
import { wordsOf } from './writing';

/** The sections of the manual, in the words of the condo. */
export function writeManual(condo: Condo) {
  // Taken once and shared, so the sections can't disagree on a term.
  const words = wordsOf(condo);
  // The titles are fixed Portuguese text; the words of the condo reach the questions and not the
  // titles.
  return {
    frequentQuestions: new FaqSection('Geral', general(words)),
    residenceQuestions: new FaqSection('Residência', residence(words)),
    occurrenceQuestions: new FaqSection('Ocorrências', occurrence(words)),
    reserveQuestions: new FaqSection('Reservas', reservation(words)),
    docQuestions: new FaqSection('Documentos', document(words)),
    adQuestions: new FaqSection('Classificados', ad(words)),
    financeQuestions: new FaqSection('Financeiro', finance(words)),
    gateQuestions: new FaqSection('Portaria', gate(words)),
  };
}
