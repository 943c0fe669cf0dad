/*
 * Explains how to book and cancel a space, then how the management approves or refuses bookings,
 * and last how the spaces themselves are set up. The questions go from the widest audience to the
 * narrowest: two without a label, two for administrators, two for the "Síndico". Names of buttons
 * are fixed text here, as none of them contains a word that the condo can choose.
 */
import { FaqQuestion } from '@app/models/faq';
import { answer, list, picture, Words } from './writing';

/**
 * For handling bookings that others have made.
 */
const ADMINS = 'Administradores';
/**
 * For creating and changing the spaces, which this manual presents as a task apart from approving
 * bookings.
 */
const OWNER = 'Síndico';

/**
 * Picture names form one set across the manual, since the address is made from the name alone:
 * reusing 'criar-local' in another section would show the same image. An answer may do without
 * one. The answer on refusing a booking has three steps in two strings, which makes two text items
 * and no image.
 */
export const reservation = ({ resident, residents }: Words): FaqQuestion[] => [
  new FaqQuestion(
    'Como reservo o salão de festas ou outro espaço?',
    answer(
      '1. No menu, toque em RESERVAS e no botão +.',
      '2. Procure o espaço que você quer alugar, como o salão ou a churrasqueira, e toque em RESERVAR.',
      picture('escolher-espaco'),
      '3. Toque no dia da festa: os livres estão em destaque. Se houver vários períodos, escolha o seu.',
      picture('escolher-dia'),
      '4. Leia os termos de locação, marque LI E CONCORDO e toque em RESERVAR, no alto da tela.',
      'Alguns espaços precisam da aprovação da administração. O STATUS da reserva mostra se ela já foi aprovada.',
    ),
  ),
  new FaqQuestion(
    'Como cancelo uma reserva?',
    answer(
      '1. No menu, toque em RESERVAS.\n2. Toque na seta ao lado da reserva e em CANCELAR RESERVA.',
      picture('cancelar-reserva'),
      'Perto da data pode haver multa. O aplicativo avisa antes de cancelar.',
    ),
  ),
  new FaqQuestion(
    `Como aprovo a reserva de um ${resident}?`,
    answer(
      '1. Toque em CONTROLE DE RESERVAS.\n2. Escolha o período e toque em FILTRAR.',
      '3. Toque na reserva pendente e em APROVAR RESERVA.',
      picture('aprovar-reserva'),
      `O ${resident} recebe uma notificação.`,
    ),
    ADMINS,
  ),
  new FaqQuestion(
    'Como recuso uma reserva?',
    answer(
      '1. Toque em CONTROLE DE RESERVAS.\n2. Escolha o período e toque em FILTRAR.',
      '3. Toque na reserva e em CANCELAR RESERVA. O horário fica livre para os outros.',
    ),
    ADMINS,
  ),
  new FaqQuestion(
    'Como cadastro um espaço para reservas?',
    answer(
      '1. Em ADMINISTRAÇÃO, toque em LOCAIS DE RESERVA e no botão +.',
      list(
        '2. Preencha:',
        'o nome, a descrição e o valor',
        'os dias e os horários em que o espaço pode ser reservado',
        'o termo de locação, se houver',
      ),
      picture('criar-local'),
      `3. Toque em CRIAR. Os ${residents} já podem reservar.`,
      `Na engrenagem, no alto da lista, você limita quantas reservas os ${residents} de uma residência podem ter ao mesmo tempo.`,
    ),
    OWNER,
  ),
  new FaqQuestion(
    'Como altero, desabilito ou apago um espaço?',
    answer(
      '1. Em ADMINISTRAÇÃO, toque em LOCAIS DE RESERVA e na linha do preço do espaço.',
      '2. Toque em EDITAR, DESABILITAR ou APAGAR.',
      picture('editar-local'),
      'Um espaço desabilitado não aceita novas reservas. As que já existem continuam valendo.',
    ),
    OWNER,
  ),
];
