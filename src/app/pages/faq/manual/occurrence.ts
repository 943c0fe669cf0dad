/*
 * Answers questions on occurrences, visitors, comments, polls and notices, and on switching off
 * functions of the condo. The texts are put together when the function is called, with the condo's
 * words set in: lower case within sentences, capitals where a button or field on the screen is
 * named. Questions for everyone come first, then one for owners, then those for the management.
 * The audience is the last argument of a question, after the whole answer, and is easy to overlook
 * when a question is moved or copied.
 */
import { FaqQuestion } from '@app/models/faq';
import { answer, list, picture, Words } from './writing';

/**
 * Shared by the last four questions so that their audience is spelled alike. The owners' label is
 * written out in place, as one question here uses it.
 */
const ADMINS = 'Administradores';

/**
 * Numbers such as "2." are plain text, so adding or removing a step means renumbering the rest by
 * hand. Steps joined by \n share one text item, and a picture can't go between them without
 * splitting the string. In the answer on visitors, steps 2 and 3 are one item, so the picture
 * after them serves both. In the answer on creating a poll, step 2 is a list: its heading and four
 * entries become one text item of five lines, followed by the picture and step 3.
 */
export const occurrence = ({ condo, CONDO, residents, RESIDENT, RESIDENCE }: Words): FaqQuestion[] => [
  new FaqQuestion(
    'Qual é a diferença entre ocorrências públicas e privadas?',
    answer(
      'As privadas estão em OCORRÊNCIAS. Só as leem a administração e as pessoas que você escolher.',
      picture('ocorrencias'),
      `As públicas estão em AVISOS e em ENQUETES. Todos os ${residents} podem ler e comentar.`,
    ),
  ),
  new FaqQuestion(
    'Como crio, edito ou apago uma ocorrência?',
    answer(
      '1. No menu, toque em OCORRÊNCIAS e no botão +.',
      '2. Escreva o título e a descrição. Se quiser, adicione fotos.',
      `3. A administração sempre recebe a ocorrência. Para enviá-la também a outros, toque em ${RESIDENCE} ou em ${RESIDENT}.`,
      picture('nova-ocorrencia'),
      '4. Toque em CRIAR.',
      'Para mudar ou apagar sua ocorrência, toque na seta ao lado do seu nome.',
      picture('editar-ocorrencia'),
      'Depois de encerrada, a ocorrência não muda mais.',
    ),
  ),
  new FaqQuestion(
    'Como libero a entrada de um visitante?',
    answer(
      '1. No menu, toque em LIBERAÇÃO DE VISITANTES e no botão +.',
      '2. Escolha os dias e os horários da visita.\n3. Em LISTA DE PESSOAS, toque em ADICIONAR e escolha seus visitantes.',
      picture('liberar-visitante'),
      '4. Toque em CRIAR. A portaria recebe a liberação na hora.',
      'Ligue INTERFONAR se a portaria deve avisar você quando a visita chegar.',
    ),
  ),
  new FaqQuestion(
    'Como comento um aviso ou uma ocorrência?',
    answer(
      '1. Toque em COMENTÁRIOS ou em MENSAGENS, abaixo do texto.',
      picture('comentar'),
      '2. Escreva e toque em enviar. Você também pode mandar fotos.',
      `Quando a administração bloqueia os comentários, os ${residents} podem ler, mas não escrever.`,
    ),
  ),
  new FaqQuestion(
    'Como voto em uma enquete?',
    answer(
      '1. No menu, toque em ENQUETES.\n2. Toque na alternativa que você prefere.',
      picture('votar'),
      'Você pode mudar de ideia até a data de encerramento. Depois dela, a enquete mostra o resultado.',
    ),
  ),
  new FaqQuestion(
    'Como voto pela minha residência?',
    answer(
      `Algumas enquetes contam um voto por residência. Nelas, só o proprietário vota, e os ${residents} veem a escolha dele. Quem tem várias residências vota uma vez por cada uma.`,
    ),
    'Proprietários',
  ),
  new FaqQuestion(
    `Como publico um aviso para os ${residents}?`,
    answer(
      '1. Em ADMINISTRAÇÃO, toque em CRIAR AVISO.\n2. Escreva o título e a descrição. Você pode formatar o texto e adicionar arquivos.',
      picture('criar-aviso'),
      '3. Toque em CRIAR. Todos recebem uma notificação.',
      'Para corrigir ou apagar o aviso, abra AVISOS e toque na seta ao lado do seu nome.',
    ),
    ADMINS,
  ),
  new FaqQuestion(
    'Como crio uma enquete?',
    answer(
      '1. Em ADMINISTRAÇÃO, toque em CRIAR ENQUETE.',
      list(
        '2. Preencha:',
        'o título e a descrição',
        `se os votos contam por PESSOA ou por ${RESIDENCE}`,
        'a data de encerramento',
        'pelo menos duas alternativas',
      ),
      picture('criar-enquete'),
      '3. Toque em CRIAR.',
      `Os ${residents} recebem uma notificação e podem votar até a data de encerramento.`,
    ),
    ADMINS,
  ),
  new FaqQuestion(
    'Como bloqueio os comentários?',
    answer(
      '1. Abra AVISOS ou ENQUETES e toque na seta ao lado do nome do autor.',
      '2. Toque em BLOQUEAR COMENTÁRIOS.',
      picture('bloquear-comentarios'),
      'Para permitir comentários outra vez, toque em LIBERAR COMENTÁRIOS, no mesmo lugar.',
    ),
    ADMINS,
  ),
  new FaqQuestion(
    `Como desligo as funções que o(a) ${condo} não usa?`,
    answer(
      `1. Em ADMINISTRAÇÃO, toque em ${CONDO} e em CONFIGURAÇÕES.`,
      '2. Desligue a função e toque em SALVAR. Ela some do menu de todos.',
      picture('desligar-funcoes'),
      'Nada do que foi registrado se perde: ao ligar a função, tudo volta.',
      `Na mesma página você decide se os novos ${residents} precisam de aprovação.`,
    ),
    ADMINS,
  ),
];
