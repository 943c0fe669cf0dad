import { describe, expect, it } from 'vitest';
import { PARAMS } from '@app/models/condo-params';
import { Json } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { User } from '@app/models/user';
import { buildDashboards, Dashboards } from './tiles';
import { tileFor, withoutTile, withUnread } from './unread';

const OFF = Object.fromEntries(Object.values(PARAMS).flatMap((param) => ('DISABLED' in param ? [[param.KEY, 'DISABLED']] : [])));
const UNIT = { _id: 'r1', condo: 'c1', identification: '101', params: { residentCanUsePanicEvent: true } };

const person = (role: string, condo: Json = {}, unit: Json | null = UNIT) =>
  new User({ _id: 'u1', [role]: [{ _id: 'c1', ...condo }], residencesUser: unit ? [unit] : [] });
/** The names of the tiles in all sections. */
const tilesOf = (condo: Json) =>
  Object.values(buildDashboards(person('condos', condo)))
    .flat()
    .map(({ name }) => name);

describe('the tiles of a condo', () => {
  it('are those of the features that it has', () => {
    const some = ['Avisos', 'Condôminos', 'Encomendas', 'Liberação de visitantes', 'Lista de ações', 'Pets'];
    const shown = (params: Json) => some.filter((name) => tilesOf({ params }).includes(name));
    expect(shown({})).toEqual(some);
    expect(shown(OFF)).toEqual(['Condôminos']);
  });

  it.each([
    [
      'the words of the condo',
      { singular: 'vila', plural: 'casas' },
      'BUSINESS',
      ['Casas', 'Vila', 'Funcionários', 'Minhas casas', 'Meus casas'],
    ],
    [
      'their own where it has none',
      { singular: '', plural: '' },
      'HOUSE',
      ['Condôminos', 'Unidades', '', 'Dependentes', 'Minhas Unidades', 'Meus '],
    ],
  ])('take %s', (_, label, type, names) => {
    const customLabels = { resident: label, residence: label, condo: label };
    expect(tilesOf({ type, customLabels })).toEqual(expect.arrayContaining(names));
  });

  it.each<[string, keyof Dashboards, string, Json, Json | null, boolean]>([
    ['a chat at the gate', 'gateDashboard', 'Mensagens à portaria', {}, UNIT, true],
    ['no chat at the gate without panic button', 'gateDashboard', 'Mensagens à portaria', { panicButton: 'DISABLED' }, UNIT, false],
    ['a chat for residents all the same', 'condominoDashboard', 'Mensagens à portaria', { panicButton: 'DISABLED' }, UNIT, true],
    ['a panic button for units that may', 'condominoDashboard', 'Botão de Pânico', {}, UNIT, true],
    ['no panic button for other units', 'condominoDashboard', 'Botão de Pânico', {}, { ...UNIT, params: null }, false],
    ['no virtual key for units that may not', 'condominoDashboard', 'Chave virtual', {}, UNIT, false],
    ['a virtual key for people without a unit', 'condominoDashboard', 'Chave virtual', {}, null, true],
    ['finances for residents where anyone may see them', 'condominoDashboard', 'Financeiro', { finance: 'ANYONE' }, UNIT, true],
  ])('hold %s', (_, section, name, params, unit, isThere) =>
    expect(buildDashboards(person('condos', { params }, unit))[section].some((tile) => tile.name === name)).toBe(isThere),
  );
});

describe('an unread notification', () => {
  const news = (type: string, occurrence?: Json) => new Notification({ _id: 'n1', condo: 'c1', type, occurrence });
  const ADVICE = { type: 'ADVICE' };
  const PARCEL = { type: 'GATE', subType: 'DELIVERY', viewers: { residences: ['r2'] } };

  /** The tiles with a number. */
  function countedOn(one: Notification, user: User): string {
    const only = (isOfKind: boolean) => (isOfKind ? [one] : []);
    const unread = {
      feedNotifications: only(one.isFeedNotification([])),
      gateNotifications: only(one.isGateNotification()),
      condoResidentsNotifications: only(one.isCondoResidentsNotification()),
      condoResidencesNotifications: only(one.isCondoResidencesNotification()),
      reservationNotifications: only(one.isReservationNotification()),
      advertisesNotifications: only(one.isAdvertiseNotification()),
      residenceNotifications: only(one.isCondoResidencesNotification()),
      maintenanceAlerts: only(one.type === 'MAINTENANCE-ACTION-EXECUTION-ALERT'),
      ticketNotifications: only(one.isMaintenanceNotification()),
    };
    return Object.entries(withUnread(buildDashboards(user), unread, user))
      .flatMap(([section, tiles]) =>
        tiles.filter(({ notifications }) => notifications?.length).map(({ name }) => `${section.replace('Dashboard', '')} ${name}`),
      )
      .join(', ');
  }

  it.each<[string, string, Json | undefined, string, string]>([
    ['condos', 'OCCURRENCE-NEW', ADVICE, 'condomino Avisos', 'AdvicesPage'],
    ['condos', 'COMMENT-NEW', { type: 'PRIVATE' }, 'admin Ocorrências', 'PrivatesPage'],
    ['condos', 'OCCURRENCE-NEW', PARCEL, 'gate Encomendas, condomino Encomendas', 'DeliveriesPage'],
    ['condosAdmin', 'OCCURRENCE-NEW', PARCEL, 'gate Encomendas', 'GateDeliveryPage'],
    [
      'condosAdmin',
      'OCCURRENCE-NEW',
      { ...PARCEL, viewers: { residences: ['r1'] } },
      'gate Encomendas, condomino Encomendas',
      'GateDeliveryPage',
    ],
    ['condosAdmin', 'COMMENT-NEW', { ...PARCEL, subType: 'NOISE' }, 'gate Portaria', 'GateOccurrenceListPage'],
    ['condos', 'OCCURRENCE-NEW', { ...PARCEL, subType: 'NOISE' }, 'gate Portaria', ''],
    ['condosAdmin', 'USER-NEW-CONDO-REQUESTER', undefined, 'admin Condôminos', 'CondoResidentsPage'],
    ['condosAdmin', 'USER-NEW-CONDO-GATEKEEPER', undefined, 'condomino Meus condomínios', 'CondoResidentsPage'],
    ['condos', 'USER-NEW-CONDO-GATEKEEPER', undefined, 'condomino Meus condomínios', 'CondoListPage'],
    ['condosGatekeeper', 'USER-NEW-CONDO-GATEKEEPER', undefined, 'condomino Meus condomínios', 'CondoListPage'],
    ['condosAdmin', 'USER-NEW-RESIDENCE-USER', undefined, 'admin Unidades, condomino Minhas unidades', 'CondoResidencesPage'],
    ['condos', 'USER-NEW-RESIDENCE-USER', undefined, 'admin Unidades, condomino Minhas unidades', 'ResidencePage'],
    [
      'condosGatekeeper',
      'RESERVATION-CREATED',
      undefined,
      'gate Controle de Reservas, janitor Controle de Reservas',
      'ReservationHistoryPage',
    ],
    ['condos', 'RESERVATION-APPROVED', undefined, 'condomino Reservas', 'MyReservationsPage'],
    ['condosGatekeeper', 'RESERVATION-APPROVED', undefined, 'condomino Reservas', 'ReservationHistoryPage'],
    ['condosGatekeeper', 'GATE-NOTEBOOK-MESSAGE-NEW', undefined, '', 'GateNotebookPage'],
    ['condosJanitor', 'GATE-NOTEBOOK-MESSAGE-NEW', undefined, '', ''],
    ['condos', 'DEVICE-REQUEST-DECIDED', undefined, '', 'RequestDevicesPage'],
    ['condos', 'ADVERTISE-NEW', undefined, 'condomino Classificados', 'ClassificadosPage'],
    ['condos', 'LOST-AND-FOUND-NEW', undefined, '', 'LostAndFoundsPage'],
    ['condosAdmin', 'OCCURRENCE-NEW', undefined, '', ''],
    ['condosAdmin', 'USER-APPROVED', undefined, '', 'CondoResidentsPage'],
    ['condos', 'USER-APPROVED', undefined, '', ''],
    [
      'condosJanitor',
      'MAINTENANCE-TICKET-NEW',
      undefined,
      'gate Chamados de manutenção, janitor Chamados de manutenção',
      'MaintenanceTicketPage',
    ],
    [
      'condos',
      'MAINTENANCE-TICKET-STATUS',
      undefined,
      'gate Chamados de manutenção, janitor Chamados de manutenção, condomino Chamados de manutenção',
      'MaintenanceTicketPage',
    ],
    ['condosJanitor', 'MAINTENANCE-ACTION-EXECUTION-ALERT', undefined, 'janitor Lista de ações', 'MaintenanceActionSummaryPage'],
  ])('for one of %s, %s on %j, counts on "%s" and opens "%s"', (role, type, occurrence, counted, page) => {
    const user = person(role);
    const one = news(type, occurrence);
    expect(countedOn(one, user)).toBe(counted);
    expect(tileFor(one, buildDashboards(user), user)?.page ?? '').toBe(page);
  });

  it('of a booking counts until its day is over', () => {
    const booked = (startDate: string) =>
      new Notification({ _id: 'n1', type: 'RESERVATION-APPROVED', reservation: { _id: 'b1', startDate } });
    expect(countedOn(booked('2020-05-10T14:00:00.000Z'), person('condos'))).toBe('');
    expect(countedOn(booked('2999-05-10T14:00:00.000Z'), person('condos'))).toBe('condomino Reservas');
  });

  it('of any type leads the management somewhere', () => {
    const { CALL, CHAT_NEW_MESSAGE, COMMENT_LIKE, PANIC } = Notification.TYPES;
    // Nobody is told of the first two; the others open no page of a tile.
    const others: string[] = [CALL, COMMENT_LIKE, CHAT_NEW_MESSAGE, PANIC];
    const user = person('condosAdmin');
    const types = Object.values(Notification.TYPES).filter((type) => !tileFor(news(type, ADVICE), buildDashboards(user), user)?.page);
    expect(types.sort()).toEqual(others.sort());
  });

  it('about a record that the condo shows nowhere has no tile', () => {
    const feed = [news('OCCURRENCE-NEW', { type: 'PUBLIC' }), news('OCCURRENCE-NEW', ADVICE), news('COMMENT-NEW', { type: 'VOTING' })];
    const dashboards = buildDashboards(person('condos', { params: { voting: 'DISABLED' } }));
    expect(withoutTile(feed, dashboards)).toEqual([feed[0], feed[2]]);
  });
});
