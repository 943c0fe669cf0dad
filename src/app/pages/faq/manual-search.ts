import { FaqQuestion } from '@app/models/faq';
import { removeAccents } from '@app/util/texts';

const keyOf = (text: string): string => text.split(' ').map(removeAccents).join(' ');

/** The questions in which every word of the text occurs, be it in the answer; none for a text without words. */
export function findQuestions(questions: readonly FaqQuestion[], text: string): FaqQuestion[] {
  if (!text.trim()) {
    return [];
  }
  const words = text.trim().split(' ').map(removeAccents);
  return questions.filter(({ title, content, role }) => {
    const texts = content.flatMap((item) => (item.text ? [keyOf(item.text)] : []));
    const key = `${keyOf(title)} ${texts.join(' ')}${removeAccents(role)}`;
    return words.every((word) => key.includes(word));
  });
}
