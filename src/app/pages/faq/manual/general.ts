/*
 * Builds the opening questions of the manual: what the app offers, and where to see who runs the
 * condo. The words of the condo come in as an argument and are set into the texts at once, so
 * another condo needs another call. Strings given to answer become text items and pictures become
 * image items, in the order written. The list helper runs first and folds its entries into one
 * string, so a whole bulleted list counts as a single text item.
 */
import { FaqQuestion } from '@app/models/faq';
import { answer, list, picture, Words } from './writing';

/**
 * Neither question passes a third argument, unlike those in other sections that name an audience.
 * The first answer yields five items: list, picture, list, picture, closing text. Moving a picture
 * call moves the image in the answer. For example, picture('menu') gives the configured base
 * address followed by menu.webp, so a name changed here needs an image stored under that same
 * name.
 */
export const general = ({ condo, resident, residents, RESIDENCES }: Words): FaqQuestion[] => [
  new FaqQuestion(
    `O que o aplicativo oferece a ${residents} e à administração?`,
    answer(
      list(
        `No menu, cada ${resident} encontra:`,
        'AVISOS e ENQUETES da administração',
        'OCORRÊNCIAS, para falar com o síndico sobre uma obra ou mudança e reclamar do barulho de um vizinho',
        'CHAMADOS DE MANUTENÇÃO, para avisar de uma lâmpada queimada, de um vazamento ou do elevador parado',
        'LIBERAÇÃO DE VISITANTES, para liberar a visita de hoje, a entrega da comida ou a diarista de toda semana',
        'ENCOMENDAS, para saber se a sua chegou',
        'MENSAGENS À PORTARIA, para falar com quem está lá sem usar o interfone',
        'CHAVE VIRTUAL e QR CODE DE ACESSO, para abrir o portão pelo celular',
        'DISPOSITIVOS DE ACESSO, para pedir uma tag ou um controle do portão',
        'CAMERAS, para ver as câmeras, e BOTÃO DE PÂNICO, para pedir socorro em uma emergência',
        'RESERVAS dos espaços comuns, como a churrasqueira',
        'DOCUMENTOS, como a ata da assembleia e as regras da piscina e do lixo',
        `FINANCEIRO, para ver as contas do(a) ${condo}`,
        'CLASSIFICADOS, para vender uma bicicleta',
        'ACHADOS E PERDIDOS, se você perdeu uma chave',
        `MINHAS ${RESIDENCES}, para cadastrar seu carro, a vaga de garagem ou seu cachorro, e convidar ou adicionar sua esposa, seu marido ou um filho`,
        'MEUS DADOS, para mudar o telefone ou a foto, trocar a senha ou excluir a conta',
        'CONFIGURAÇÕES, para desligar as notificações',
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
