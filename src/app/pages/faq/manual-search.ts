import { FaqQuestion } from '@app/models/faq';

/** Makes a search key of a word: without accents, capitals and punctuation. */
type Fold = (word: string) => string;

const foldWords = (text: string, fold: Fold): string => text.split(' ').map(fold).join(' ');

/** The questions in which every word of the text occurs, be it in the answer; none for a text without words. */
export function findQuestions(questions: readonly FaqQuestion[], text: string, fold: Fold): FaqQuestion[] {
  if (!text.trim()) {
    return [];
  }
  const words = text.trim().split(' ').map(fold);
  return questions.filter(({ title, content, role }) => {
    const texts = content.flatMap((item) => (item.text ? [foldWords(item.text, fold)] : []));
    const key = `${foldWords(title, fold)} ${texts.join(' ')}${fold(role)}`;
    return words.every((word) => key.includes(word));
  });
}
