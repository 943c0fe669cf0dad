/*
 * Builds the manual's questions on classified ads when it's called with the condo's words. Each
 * answer is a run of texts and pictures in the order of the steps, begun by a text as manual.spec
 * requires. None of the questions has a role, so another one like them changes two totals in that
 * spec: the section's 3 and the 20 without a role.
 */
import { FaqQuestion } from '@app/models/faq';
import { answer, list, picture, Words } from './writing';

export const ad = ({ condo }: Words): FaqQuestion[] => [
  new FaqQuestion(
    'Como anuncio algo nos classificados?',
    answer(
      '1. No menu, toque em CLASSIFICADOS e no botão +.',
      picture('classificados'),
      list('2. Preencha:', 'o título e a descrição', 'a condição e a categoria', 'o valor e o número de contato'),
      picture('criar-anuncio'),
      `3. Com ANÚNCIO PÚBLICO ligado, pessoas de outros lugares também veem o anúncio. Desligado, só as do(a) ${condo}.`,
      '4. Adicione fotos e toque em CRIAR.',
    ),
  ),
  new FaqQuestion(
    'Como edito meu anúncio?',
    answer(
      '1. Em CLASSIFICADOS, toque nos três pontos, no alto da tela, e em MEUS ANÚNCIOS.',
      '2. Toque no anúncio e em EDITAR ANÚNCIO.',
      picture('editar-anuncio'),
      '3. Mude o que for preciso e toque em SALVAR.',
    ),
  ),
  new FaqQuestion(
    'Como removo meu anúncio?',
    answer(
      '1. Em CLASSIFICADOS, toque nos três pontos, no alto da tela, e em MEUS ANÚNCIOS.',
      '2. Toque no anúncio, em REMOVER ANÚNCIO e em SIM.',
      picture('remover-anuncio'),
    ),
  ),
];
