import { FaqQuestion } from '@app/models/faq';
import { answer, list, picture, Words } from './writing';

export const general = ({ condo, resident, residents }: Words): FaqQuestion[] => [
  new FaqQuestion(
    `O que o aplicativo oferece a ${residents} e à administração?`,
    answer(
      list(
        `No menu, cada ${resident} encontra:`,
        'AVISOS e ENQUETES da administração',
        'OCORRÊNCIAS, para relatar um problema',
        'RESERVAS dos espaços comuns',
        'LIBERAÇÃO DE VISITANTES e ENCOMENDAS, para combinar com a portaria',
        'DOCUMENTOS, FINANCEIRO e CLASSIFICADOS',
      ),
      picture('menu'),
      list(
        'Quem administra tem ainda a parte ADMINISTRAÇÃO, com:',
        'CRIAR AVISO, CRIAR OCORRÊNCIA e CRIAR ENQUETE',
        'o cadastro de pessoas e de residências',
        'LOCAIS DE RESERVA e FINANCEIRO',
      ),
      picture('menu-administracao'),
      `O menu mostra só as funções que seu(sua) ${condo} usa. Não achou uma delas? Procure em ACESSO RÁPIDO, no alto da tela.`,
    ),
  ),
  new FaqQuestion(
    `Onde vejo quem administra o(a) ${condo}?`,
    answer(
      `1. No alto da tela inicial, toque no nome do(a) ${condo}.`,
      '2. Toque em VER DETALHES.',
      picture('ver-detalhes'),
      '3. Em COLABORADORES estão o síndico, os administradores, os porteiros e os zeladores.',
      `O endereço e o telefone do(a) ${condo} estão na mesma página.`,
    ),
  ),
];
