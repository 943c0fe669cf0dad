/*
 * Builds the manual's three questions on documents: one without a role, two marked for
 * administrators. It only puts the condo's words into fixed texts; the steps themselves describe
 * what the documents pages do.
 */
import { FaqQuestion } from '@app/models/faq';
import { answer, picture, Words } from './writing';

/**
 * The role is searched along with the text, so 'administradores' finds both questions that carry
 * it.
 */
const ADMINS = 'Administradores';

/**
 * The 50 megabytes repeat `MAX_FILE_SIZE` of the folder's page by hand, and the orders by name,
 * date and format repeat those of `ORDER_TYPES`; change them together.
 */
export const document = ({ condo, residents }: Words): FaqQuestion[] => [
  new FaqQuestion(
    `Como baixo os documentos do(a) ${condo}?`,
    answer(
      '1. No menu, toque em DOCUMENTOS e na pasta: ATA, CONVENÇÃO, REGIMENTO INTERNO...',
      picture('pastas'),
      '2. Toque no documento. Quando o download termina, toque em ABRIR.',
      'Em ORDENAR POR você escolhe a ordem da lista: por nome, por data ou por formato.',
      `Falta algum documento? Peça à administração do(a) ${condo}.`,
    ),
  ),
  new FaqQuestion(
    'Como coloco um documento em uma pasta?',
    answer(
      '1. No menu, toque em DOCUMENTOS e na pasta.\n2. Toque no botão + e escolha o arquivo, de até 50 megabytes.',
      picture('enviar-documento'),
      `Você pode continuar usando o aplicativo durante o envio. No fim, o documento aparece para todos os ${residents}.`,
    ),
    ADMINS,
  ),
  new FaqQuestion(
    'Como removo um documento?',
    answer(
      '1. No menu, toque em DOCUMENTOS e na pasta.',
      '2. Toque na lixeira ao lado do documento e em APAGAR.',
      picture('apagar-documento'),
    ),
    ADMINS,
  ),
];
