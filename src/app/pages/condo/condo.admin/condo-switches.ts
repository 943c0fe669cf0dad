/*
 * Turns one condo into a list of on/off settings with ready Portuguese texts, as plain data:
 * nothing here reads or saves a setting. The function first takes the condo's own words for a
 * resident and for the place, then passes each parameter through one of two local helpers, the
 * general one for a parameter with its own pair of codes and the shorter one for those that use
 * ENABLED and DISABLED. The present position isn't part of the result, so whoever shows a switch
 * has to compare the stored value with its two codes.
 */
import { Condo } from '@app/models/condo';
import { PARAMS } from '@app/models/condo-params';
import { capitalizeText } from '@app/util/texts';

/** One thing that a condo turns on and off. */
export interface CondoSwitch {
  /** Under which the condo's `params` keep it, as one of the two codes. */
  key: string;
  /**
   * The code for the position that the title describes, which may be the stricter or the looser
   * one. For NEW_USERS it is NEED_REQUEST, so switching on adds an approval, while for
   * COMMENTS_MODERATION it is NONE, so switching on takes the moderation away.
   */
  on: string;
  /**
   * The code for the other position. A parameter that the condo has no value for equals neither
   * code, and this type carries no default for that case.
   */
  off: string;
  /**
   * Finished text with the condo's words already filled in, so the list has to be built again when
   * those words change.
   */
  title: string;
  explanation: string;
}

/** What the management switches by itself, in the order of the screen and in the condo's own words. */
export function switchesOf(condo: Condo): CondoSwitch[] {
  // The custom labels may be absent and are read with optional chaining below, while `words` is
  // read straight away and has to be there.
  const { customLabels, words } = condo;
  const resident = words.resident.singular;
  const residents = words.resident.plural;
  // A custom label goes before the general word. With the label "clube", the explanation for
  // ADVICES ends in "do(a) clube."; with null or undefined it ends in the word from `words`. An
  // empty label counts as given, since ?? doesn't skip it.
  const place = customLabels?.condo?.singular ?? words.condo.singular;

  // Takes just KEY out of the parameter, so the whole PARAMS entry can be passed in. Both codes
  // are plain strings: the compiler doesn't notice when they are swapped, and the switch would
  // then work the wrong way round.
  const choice = ({ KEY }: { KEY: string }, on: string, off: string, title: string, explanation: string): CondoSwitch => ({
    key: KEY,
    on,
    off,
    title,
    explanation,
  });
  // Writes the two codes itself instead of reading them from the parameter, so it fits just those
  // that are stored as ENABLED or DISABLED. `feature(P.PETS, …)` gives `on: 'ENABLED'` and `off:
  // 'DISABLED'`; a parameter with other codes, such as FINANCE, has to go through `choice`.
  const feature = (param: { KEY: string }, title: string, explanation: string) => choice(param, 'ENABLED', 'DISABLED', title, explanation);
  const P = PARAMS;

  // Each call makes new objects, so compare entries by `key` and not by identity. The entries
  // don't know of each other: MAINTENANCE_TICKETS_VISIBILITY stays in the list whatever
  // MAINTENANCE_TICKETS is set to.
  return [
    feature(
      P.DEVICE_ACCESS_REQUEST,
      'Solicitações de dispositivos de acesso',
      'Habilita ou desabilita o módulo de solicitações de dispositivos de acesso',
    ),
    choice(
      P.NEW_USERS,
      P.NEW_USERS.NEED_REQUEST,
      P.NEW_USERS.NO_NEED_REQUEST,
      'Precisa de aprovação',
      `Quando ativado todos novos ${residents} precisarão ser aceitos pela admnistração do(a) ${place}`,
    ),
    choice(
      P.PRIVATE_OCCURRENCE_CREATION,
      P.PRIVATE_OCCURRENCE_CREATION.ANYONE,
      P.PRIVATE_OCCURRENCE_CREATION.ONLY_ADMINS,
      `Liberar criação de ocorrência privada entre ${residents}`,
      `Quando ativado, ${residents} podem criar ocorrências privadas para outros ${residents}, quando desativado apenas administradores podem criar ocorrências privadas para ${residents}`,
    ),
    choice(
      P.COMMENTS_MODERATION,
      P.COMMENTS_MODERATION.NONE,
      P.COMMENTS_MODERATION.REQUIRED,
      'Liberar comentários',
      'Quando ativado os comentários serão livres para qualquer usuário',
    ),
    choice(
      P.RESIDENCE_CREATION,
      P.RESIDENCE_CREATION.PERMITTED,
      P.RESIDENCE_CREATION.PROHIBITED,
      'Liberar criação de residências',
      'Quando ativado a criação de residência será livre para qualquer usuário',
    ),
    choice(
      P.FINANCE,
      P.FINANCE.ANYONE,
      P.FINANCE.ONLY_ADMINS,
      `Financeiro disponível para ${residents}`,
      `Se habilitado, o módulo financeiro estará visível para todos ${residents}.`,
    ),
    feature(P.ACCESS_CONTROL, 'Controle de acesso', 'Habilita ou desabilita o módulo de controle de acesso.'),
    feature(P.ACCESS_LIBERATION, 'Liberação de visitantes', 'Habilita ou desabilita o módulo de liberação de visitantes.'),
    feature(P.DELIVERIES, 'Recebimento de encomendas', 'Habilita ou desabilita o módulo de recebimento de encomendas.'),
    feature(P.KEYS, 'Painel de chaves', 'Habilita ou desabilita o módulo do painel de chaves para a portaria.'),
    feature(P.VOTING, 'Enquetes', 'Habilita ou desabilita o módulo de enquetes.'),
    feature(P.RESERVATIONS, 'Reservas', 'Habilita ou desabilita o módulo de reservas.'),
    feature(P.DOCUMENTS, 'Documentos', 'Habilita ou desabilita o módulo de documentos.'),
    feature(P.ADS, 'Classificados', 'Habilita ou desabilita o módulo de classificados.'),
    feature(
      P.MAINTENANCE,
      'Manutenção',
      'Habilita ou desabilita o módulo de controle de manutenção (por enquanto disponível apenas na versão web).',
    ),
    feature(P.MAINTENANCE_TICKETS, 'Chamados de manutenção', 'Habilita ou desabilita o módulo de chamados de manutenção.'),
    choice(
      P.MAINTENANCE_TICKETS_VISIBILITY,
      P.MAINTENANCE_TICKETS_VISIBILITY.ANYONE,
      P.MAINTENANCE_TICKETS_VISIBILITY.RESTRICTED,
      `${capitalizeText(resident)} poderá visualizar todos os chamados de manutenção`,
      `Quando habilitado, o ${resident} poderá ver todos chamados de manutenção, quando desabilitado, o ${resident} visualizará somente os chamados de manutenção que ele criou.`,
    ),
    feature(P.LOST_AND_FOUNDS, 'Achados e perdidos', 'Habilita ou desabilita o módulo de achados e perdidos.'),
    feature(P.CONDO_RATING, 'Avaliações', `Habilita ou desabilita o módulo de avaliações do(a) ${place}.`),
    feature(P.CONDO_FAQ, 'Perguntas frequentes', `Habilita ou desabilita o módulo de perguntas frequentes do(a) ${place}.`),
    feature(P.ADVICES, 'Avisos', `Habilita ou desabilita o módulo de avisos do(a) ${place}.`),
    feature(P.OCCURRENCES, 'Ocorrências', `Habilita ou desabilita o módulo de ocorrências do(a) ${place}.`),
    feature(P.VIRTUAL_KEY, 'Chave virtual', `Habilita ou desabilita o uso da chave virtual por ${residents}.`),
    feature(
      P.CAMERAS,
      `Câmeras para ${resident}`,
      `Habilita ou desabilita a visualização das câmeras liberadas para ${customLabels?.resident?.plural || 'condômino'} no aplicativo.`,
    ),
    feature(
      P.SEARCHABLE,
      'Busca para novos usuários',
      `Habilita ou desabilita a visualização do(a) ${place} quando novos usuários se cadastram.`,
    ),
    feature(P.PETS, 'Pets', 'Habilita ou desabilita o módulo de Pets'),
    feature(P.PANIC_BUTTON, 'Botão de pânico', 'Habilita ou desabilita o Botão de Pânico'),
    feature(
      P.RESIDENCE_HARDWARE_EVENTS_HISTORY,
      'Histórico de acesso de moradores de unidade',
      'Habilita ou desabilita o histórico de acesso de moradores de unidade',
    ),
    feature(P.GATE_CHAT, 'Mensagens à portaria', `Habilita ou desabilita a troca de mensagens entre ${residents} e a portaria.`),
  ];
}
