/*
 * Builds the list of notification kinds a person can switch on or off, each with its texts, the
 * roles it concerns and the state of its two channels. A fixed table supplies the kinds, with the
 * condo's own words put into the texts, and the choices stored in the user's params are then laid
 * over it. Nothing is written back and nothing is filtered by role: a caller gets the full list
 * and picks by the roles in it.
 */
import { CustomLabels } from '@app/models/condo';
import { Role, User } from '@app/models/user';

export type NotificationChannel = 'push' | 'email';
/**
 * Both channels are required here. What is stored may name just one of them, which is why it is
 * read as a Partial below.
 */
export type NotificationSwitches = Record<NotificationChannel, boolean>;

export interface NotificationPreference extends NotificationSwitches {
  /**
   * The name under which a choice is stored in the user's params. Renaming it in the table makes
   * earlier choices for that kind go unread, and the kind falls back to its starting state.
   */
  key: string;
  label: string;
  description: string;
  /**
   * The roles the kind is meant for. It is information for the caller and has no influence on push
   * or email.
   */
  roles: readonly Role[];
}

/**
 * The lists below build on this one, so a role added here also joins residents, gate and everyone.
 */
const MANAGERS: readonly Role[] = ['OWNER', 'ADMIN'];
const MANAGERS_AND_RESIDENTS: readonly Role[] = [...MANAGERS, 'USER'];
const MANAGERS_AND_GATE: readonly Role[] = [...MANAGERS, 'GATEKEEPER'];
const ALL_BUT_JANITORS: readonly Role[] = [...MANAGERS_AND_GATE, 'USER'];
/**
 * Holds five roles. REQUESTER isn't among them, so somebody who has only asked for access matches
 * no kind at all.
 */
const EVERYONE: readonly Role[] = [...ALL_BUT_JANITORS, 'JANITOR'];

/** Kinds of notification that reach nobody's phone unless asked for. */
const OFF_AT_START = ['ADVERTISE-NEW', 'RESERVATION-CREATED', 'RESERVATION-CANCELED', 'RESERVATION-APPROVED', 'RESERVATION-REJECTED'];

/** Every kind of notification in the order of the screen, in the words of the condo, with what the person chose. */
export function notificationPreferences(user: User): NotificationPreference[] {
  // Without params, or without notifications in them, this is an empty object and each kind takes
  // its starting state.
  const stored: Record<string, Partial<NotificationSwitches>> = user.params?.['notifications'] ?? {};
  // The table leads and the stored object is only looked up, so a stored key that has no row is
  // ignored and the order stays that of the table.
  return kinds(user.defaultCondo?.words).map(([key, label, description, roles]) => {
    // A stored entry counts as a whole and isn't merged with the starting state. With { email:
    // true } stored for COMMENT-NEW the result is push off and email on, although push starts on
    // for that kind. Without an entry, push is on unless the kind is listed in OFF_AT_START.
    const chosen = Object.hasOwn(stored, key) ? stored[key] : { push: !OFF_AT_START.includes(key) };
    // The double negation turns a channel that isn't named into false, so email is off for a kind
    // without a stored entry.
    return { key, label, description, roles, push: !!chosen.push, email: !!chosen.email };
  });
}

/**
 * The rows are tuples, taken apart by position in notificationPreferences: key, label,
 * description, roles. Label and description are both strings, so the compiler wouldn't notice if
 * they were swapped. The order of the rows is the order of the result.
 */
function kinds(labels?: CustomLabels | null): [key: string, label: string, description: string, roles: readonly Role[]][] {
  const condo = labels?.condo?.singular ?? '';
  // An empty word falls back too, not only a missing one, so the sentences always have a noun
  // here. The same goes for the residence.
  const resident = labels?.resident?.singular || 'condômino';
  const residence = labels?.residence?.singular || 'unidade';
  return [
    [
      'NEW-PRIVATE-OCCURRENCE',
      'Nova ocorrência',
      'Notificação enviada quando houver uma nova ocorrência que você tenha acesso.',
      MANAGERS_AND_RESIDENTS,
    ],
    ['NEW-ADVICE-OCCURRENCE', 'Novo aviso', 'Notificação enviada quando houver um novo aviso cadastrado.', EVERYONE],
    ['NEW-DELIVERY-OCCURRENCE', 'Nova encomenda', 'Notificação enviada quando houver uma nova encomenda cadastrada.', ALL_BUT_JANITORS],
    ['NEW-VOTING-OCCURRENCE', 'Nova enquete', 'Notificação enviada quando houver uma nova enquete cadastrada.', MANAGERS_AND_RESIDENTS],
    [
      'NEW-ACCESS-OCCURRENCE',
      'Nova liberação de acesso',
      'Notificação enviada quando houver uma nova liberação de acesso cadastrada.',
      ALL_BUT_JANITORS,
    ],
    [
      'COMMENT-NEW',
      'Novo comentário',
      'Notificação enviada quando houver um novo comentário em alguma ocorrência, aviso, enquete ou encomenda que você tenha acesso',
      ALL_BUT_JANITORS,
    ],
    [
      'OCCURRENCE-LIKE',
      'Novo like',
      'Notificação enviada quando houver um novo like em uma enquete ou aviso criado por você',
      ALL_BUT_JANITORS,
    ],
    [
      'OCCURRENCE-VOTE',
      'Novo voto',
      `Notificação enviada caso você seja administrador de um(a) ${condo} e haja um novo voto em alguma enquete`,
      MANAGERS,
    ],
    ['ADVERTISE-NEW', 'Novo classificado', 'Notificação enviada quando um classficado é criado', MANAGERS_AND_RESIDENTS],
    [
      'LOST-AND-FOUND-NEW',
      'Novo achado e perdido',
      'Notificação enviada quando um novo objeto é registrado no achados e perdidos',
      ALL_BUT_JANITORS,
    ],
    [
      'USER-NEW-CONDO-REQUESTER',
      `Solicitação de acesso no(a) ${condo}`,
      `Notificação enviada para administradores do(a) ${condo} quando um usuário pede acesso no(a) ${condo}`,
      MANAGERS,
    ],
    [
      'USER-NEW-CONDO-USER',
      `Novo ${resident} no(a) ${condo}`,
      `Notificação enviada quando um novo ${resident} é adicionado em seu(sua) ${condo}`,
      ALL_BUT_JANITORS,
    ],
    [
      'USER-NEW-CONDO-ADMIN',
      'Novo administrador',
      `Notificação enviada quando um novo administrador é adicionado em seu(sua) ${condo}`,
      EVERYONE,
    ],
    ['USER-NEW-CONDO-OWNER', 'Novo síndico', `Notificação enviada quando há um novo síndico em seu(sua) ${condo}`, EVERYONE],
    ['USER-NEW-CONDO-GATEKEEPER', 'Novo porteiro', `Notificação enviada quando há um novo porteiro em seu(sua) ${condo}`, EVERYONE],
    [
      'USER-NEW-RESIDENCE-REQUESTER',
      `Solicitação em ${residence}`,
      `Notificação enviada quando um ${resident} solicita acesso num(a) ${residence}`,
      ALL_BUT_JANITORS,
    ],
    [
      'USER-NEW-RESIDENCE-USER',
      `Novo ${resident} da(o) ${residence}`,
      `Notificação enviada quando um novo ${resident} é adicionado numa ${residence}`,
      ALL_BUT_JANITORS,
    ],
    [
      'USER-NEW-RESIDENCE-VOTER',
      'Novo proprietário',
      `Notificação enviada quando o proprietário de um(a) ${residence} é alterada`,
      ALL_BUT_JANITORS,
    ],
    ['USER-REMOVED', 'Usuário removido', `Notificação enviada quando um usuário é removido do(a) ${condo}`, MANAGERS],
    [
      'USER-REMOVED-CONDO-ADMIN',
      'Remoção de administrador',
      `Notificação enviada quando um administrador é removido de seu(sua) ${condo}`,
      EVERYONE,
    ],
    [
      'USER-REMOVED-CONDO-GATEKEEPER',
      'Remoção de porteiro',
      `Notificação enviada quando um porteiro é removido de seu(sua) ${condo}`,
      EVERYONE,
    ],
    ['USER-APPROVED', 'Usuário aprovado', `Notificação enviada quando um usuário é aprovado no(a) ${condo}`, MANAGERS_AND_GATE],
    ['RESERVATION-CREATED', 'Criação de reserva', 'Notificação enviada quando uma reserva é criada', MANAGERS_AND_GATE],
    ['RESERVATION-CANCELED', 'Cancelamento de reserva', 'Notificação enviada quando uma reserva é cancelada', ALL_BUT_JANITORS],
    ['RESERVATION-APPROVED', 'Aprovação de reserva', 'Notificação enviada quando uma reserva é aprovada', ALL_BUT_JANITORS],
    ['RESERVATION-REJECTED', 'Rejeição de reserva', 'Notificação enviada quando uma reserva é rejeitada', ALL_BUT_JANITORS],
    [
      'GATE-NOTEBOOK-MESSAGE-NEW',
      'Registro no livro da portaria',
      'Notificação enviada quando um novo registro é adicionado no livro de ocorrências da portaria',
      MANAGERS_AND_GATE,
    ],
    [
      'MAINTENANCE-TICKET-NEW',
      'Novo chamado de manutenção',
      'Notificação enviada quando um novo chamado de manutenção for criado',
      [...MANAGERS_AND_GATE, 'JANITOR'],
    ],
    [
      'MAINTENANCE_ACTION_EXECUTION_ALERT',
      'Execução de ação de manutenção próxima',
      'Notificação enviada quando houver alguma ação de manutenção a ser realizadas nos próximos dias',
      [...MANAGERS, 'JANITOR'],
    ],
    [
      'DEPENDENT-NEW',
      'Novo dependente',
      `Notificação enviada quando um ${resident} cadastra um novo dependente em sua(seu) ${residence}`,
      MANAGERS,
    ],
    [
      'VEHICLE-NEW',
      'Novo veículo',
      `Notificação enviada quando um ${resident} cadastra um novo veículo em sua(seu) ${residence}`,
      MANAGERS,
    ],
    ['PET-NEW', 'Novo pet', `Notificação enviada quando um ${resident} cadastra um novo pet em sua(seu) ${residence}`, MANAGERS],
  ];
}
