/*
 * Covers homes from three points of view: anyone who wants to join or register one, the owner who
 * decides on its people, and the management that looks after the homes of the condo. Several tasks
 * appear twice, once for owners starting from their own homes and once for administrators starting
 * from ADMINISTRAÇÃO, because the route through the screens differs. A change to a screen that
 * both groups use may therefore touch two answers. The questions are grouped by audience, with the
 * unlabelled ones first.
 */
import { FaqQuestion } from '@app/models/faq';
import { answer, list, picture, Words } from './writing';

/**
 * Marks the four questions whose steps start at the owner's own homes. Adding a resident is also
 * explained to administrators under a nearly identical title, "em uma residência" instead of "na
 * minha residência", so this label helps to tell the two apart.
 */
const OWNERS = 'Proprietários';
/**
 * Marks the last six questions, whose steps start in ADMINISTRAÇÃO. The value must stay different
 * from the owners' label, or the paired questions on adding a resident would seem to address the
 * same people.
 */
const ADMINS = 'Administradores';

/**
 * Uses the full set of words. RESIDENTS is not simply residents in capitals: without a custom
 * plural, wordsOf gives 'CONDÔMINO', so the step reads "Ao lado de CONDÔMINO"; with one, it gives
 * the plural in capitals. Words has no lower-case form for the home, so sentences say "residência"
 * whatever the condo calls it, while button names follow the condo. If RESIDENCE is 'UNIDADE', the
 * reader finds "ADICIONAR UNIDADE" under a question about a "residência". Forms such as "do(a)"
 * and "UM(A)" are there because the gender of the inserted word isn't known.
 */
export const residence = ({ condo, CONDO, resident, residents, RESIDENT, RESIDENTS, RESIDENCE, RESIDENCES }: Words): FaqQuestion[] => [
  new FaqQuestion(
    `Qual é a diferença entre ${resident} e proprietário?`,
    answer(
      `Proprietário é o dono da residência, e cada residência tem um só. Quem mora ou trabalha nela é ${resident}. Uma pessoa pode ser as duas coisas.`,
      picture('minhas-unidades'),
      list(
        'O proprietário pode também:',
        `incluir e remover ${residents}`,
        'passar a residência a outro proprietário',
        'votar nas enquetes que contam um voto por residência',
      ),
    ),
  ),
  new FaqQuestion(
    'Como cadastro minha residência?',
    answer(
      `1. No menu, toque em MINHAS ${RESIDENCES}.\n2. Toque nos três pontos, no alto da tela, e em ADICIONAR ${RESIDENCE}.`,
      picture('adicionar-unidade'),
      '3. Procure sua residência pelo número. Se ela já existe, toque nela e em SELECIONAR.',
      `4. Se ela não aparece, toque em CADASTRAR, preencha os dados e toque em CRIAR. Sem esse botão, peça o cadastro à administração do(a) ${condo}.`,
    ),
  ),
  new FaqQuestion(
    'Como entro em uma residência que já existe?',
    answer(
      `1. No menu, toque em MINHAS ${RESIDENCES}.\n2. Toque nos três pontos, no alto da tela, e em ADICIONAR ${RESIDENCE}.`,
      '3. Toque na residência e em SELECIONAR.',
      picture('selecionar-unidade'),
      `O pedido vai para a administração do(a) ${condo} ou para o proprietário. Você recebe uma notificação com a resposta.`,
    ),
  ),
  new FaqQuestion(
    `Como sei de que tipo são as residências do(a) ${condo}?`,
    answer(
      list(
        'Há três tipos, e cada um pede outros dados no cadastro:',
        'APARTAMENTOS: bloco e número',
        'CASAS: endereço, lote e número',
        'COMERCIAL: empresa e CNPJ',
      ),
      `Todas as residências de um(a) ${condo} são do mesmo tipo.`,
      `Quem administra vê o tipo em ${CONDO}, no campo TIPO.`,
      picture('tipo'),
    ),
  ),
  new FaqQuestion(
    `Como incluo um ${resident} na minha residência?`,
    answer(
      `1. No menu, toque em MINHAS ${RESIDENCES}.\n2. Ao lado de ${RESIDENTS}, toque em CONVIDAR ou ADICIONAR.`,
      picture('convidar'),
      `3. Escolha a pessoa e toque em SELECIONAR. Se ela ainda não usa o aplicativo, procure o nome dela e toque em CONVIDAR ${RESIDENT}.`,
      `Onde a administração aprova os novos ${residents}, a pessoa só entra depois da resposta dela.`,
    ),
    OWNERS,
  ),
  new FaqQuestion(
    'Como respondo a quem pediu para entrar na minha residência?',
    answer(
      `1. No menu, toque em MINHAS ${RESIDENCES}. Os pedidos aparecem no começo da página, em SOLICITAÇÕES.\n2. Toque em ACEITAR ou em REJEITAR.`,
      `Se SOLICITAÇÕES não aparece, não há pedidos, ou é a administração do(a) ${condo} que responde a eles.`,
    ),
    OWNERS,
  ),
  new FaqQuestion(
    `Como removo um ${resident} da minha residência?`,
    answer(
      `1. No menu, toque em MINHAS ${RESIDENCES}.\n2. Toque na pessoa.`,
      '3. Toque em REMOVER e confirme com SIM.',
      picture('remover-morador'),
      `A pessoa continua no(a) ${condo} e pode entrar em outra residência.`,
    ),
    OWNERS,
  ),
  new FaqQuestion(
    'Como passo minha residência a outro proprietário?',
    answer(
      `1. No menu, toque em MINHAS ${RESIDENCES}.\n2. Ao lado de PROPRIETÁRIO, toque em ALTERAR.`,
      picture('alterar-proprietario'),
      '3. Escolha o novo proprietário, toque em SELECIONAR e confirme com SIM.',
      `Se você não mora na residência, deixa de vê-la no aplicativo. Se mora, continua nela como ${resident}.`,
    ),
    OWNERS,
  ),
  new FaqQuestion(
    `Como cadastro as residências do(a) ${condo}?`,
    answer(
      `1. Em ADMINISTRAÇÃO, toque em ${RESIDENCES} e no botão +.`,
      picture('criar-unidade'),
      `2. Para cadastrar uma só, toque em CRIAR UM(A) ${RESIDENCE}, preencha os dados e toque em CRIAR.`,
      `3. Para um prédio inteiro, toque em CRIAR VÁRIAS ${RESIDENCES} e diga quantos blocos, andares e apartamentos há. Confira a lista e toque em CONCLUIR.`,
      `Depois, cada ${resident} escolhe sua residência no aplicativo, ou você mesmo inclui as pessoas.`,
    ),
    ADMINS,
  ),
  new FaqQuestion(
    'Como encontro uma residência e vejo quem mora nela?',
    answer(
      `1. Em ADMINISTRAÇÃO, toque em ${RESIDENCES}.`,
      '2. Digite o número ou o bloco no campo de busca.',
      picture('buscar-unidade'),
      `3. Toque na residência. A página mostra o proprietário, os ${residents}, os dependentes, os pets e os veículos.`,
      `Sem nada no campo, a lista traz todas as residências do(a) ${condo}. As que têm pedidos de entrada vêm primeiro.`,
    ),
    ADMINS,
  ),
  new FaqQuestion(
    `Como incluo um ${resident} em uma residência?`,
    answer(
      `1. Em ADMINISTRAÇÃO, toque em ${RESIDENCES} e na residência.\n2. Ao lado de ${RESIDENTS}, toque em ADICIONAR.`,
      picture('adicionar-morador'),
      '3. Escolha a pessoa e toque em SELECIONAR.',
      'Quem pediu para entrar aparece no começo da página, em SOLICITAÇÕES: toque em ACEITAR ou em REJEITAR.',
    ),
    ADMINS,
  ),
  new FaqQuestion(
    'Como defino o proprietário de uma residência?',
    answer(
      `1. Em ADMINISTRAÇÃO, toque em ${RESIDENCES} e na residência.`,
      `2. Toque em um dos ${residents} e em DEFINIR COMO PROPRIETÁRIO.`,
      picture('definir-proprietario'),
      'Se o proprietário não mora ali, toque em ALTERAR, ao lado de PROPRIETÁRIO, e escolha a pessoa.',
    ),
    ADMINS,
  ),
  new FaqQuestion(
    'Como esvazio ou excluo uma residência?',
    answer(
      `1. Em ADMINISTRAÇÃO, toque em ${RESIDENCES} e na residência.\n2. Toque nos três pontos, no alto da tela.`,
      picture('esvaziar-unidade'),
      `3. ESVAZIAR retira o proprietário e todos os ${residents}, mas a residência fica. EXCLUIR apaga a residência.`,
      `As pessoas continuam no(a) ${condo}, sem residência.`,
    ),
    ADMINS,
  ),
  new FaqQuestion(
    `Como decido o que os ${residents} de uma residência podem usar?`,
    answer(
      `1. Em ADMINISTRAÇÃO, toque em ${RESIDENCES} e na residência.\n2. Toque na engrenagem, no alto da tela.`,
      '3. Ligue ou desligue cada função e toque em SALVAR.',
      picture('configurar-unidade'),
      `A escolha vale também para os ${residents} que entrarem depois.`,
    ),
    ADMINS,
  ),
];
