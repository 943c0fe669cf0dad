import { ZONE } from '../engine/days';
import { code, flag, free, list, number, object, refs, text, texts } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';
import { has, MEMBERS } from './roles';

const feature = (on = true) => code(['ENABLED', 'DISABLED'], { default: on ? 'ENABLED' : 'DISABLED' });
/** A word for headings and buttons. */
const word = text({ max: 40 });
const label = object({ singular: word, plural: word });

const params = {
  newUsers: code(['NEED_REQUEST', 'NO_NEED_REQUEST'], { default: 'NEED_REQUEST' }),
  publicOccurrencesCreation: code(['ONLY_ADMINS', 'ANYONE'], { default: 'ONLY_ADMINS' }),
  privateOccurrencesCreation: code(['ONLY_ADMINS', 'ANYONE'], { default: 'ONLY_ADMINS' }),
  finance: code(['ONLY_ADMINS', 'ANYONE'], { default: 'ONLY_ADMINS' }),
  commentsModeration: code(['NONE', 'REQUIRED'], { default: 'NONE' }),
  residenceCreation: code(['PERMITTED', 'PROHIBITED'], { default: 'PROHIBITED' }),
  maintenanceTicketsVisibility: code(['RESTRICTED', 'ANYONE'], { default: 'RESTRICTED' }),
  accessControl: feature(),
  accessLiberation: feature(),
  deviceAccessRequest: feature(),
  deliveries: feature(),
  keys: feature(),
  gateNotebook: feature(),
  voting: feature(),
  reservations: feature(),
  condoDocuments: feature(),
  ads: feature(),
  maintenance: feature(),
  maintenanceTickets: feature(),
  lostAndFounds: feature(),
  condoRating: feature(),
  condoFaq: feature(),
  advices: feature(),
  occurrences: feature(),
  virtualKey: feature(false),
  cameras: feature(false),
  searchable: feature(),
  pets: feature(),
  panicButton: feature(),
  intercom: feature(false),
  gateChat: feature(false),
  residenceHardwareEventsHistory: feature(false),
};
export type Feature = keyof typeof params;

type Hardware = { enabled?: boolean } & Record<string, unknown>;
const hardware = (extra = {}, options = {}) =>
  free<Hardware>({ default: { enabled: false, ...extra }, merge: true, fixed: true, ...options });

/** What stands at a door and has a printed code. */
export interface Receiver {
  serial?: string;
  name?: string;
}
/** The receivers without their serials: with one, anybody could open the door from afar. */
const withoutSerials = ({ receivers = [], ...linear }: Hardware): Hardware => ({
  ...linear,
  receivers: (receivers as Receiver[]).map(({ name }) => ({ name })),
});

const fields = {
  /** None once everybody has left: nobody finds the condo any more. */
  whiteLabel: text({ fixed: true }),
  // Everybody who looks for a condo gets to see it.
  name: text({ min: 1, max: 200 }),
  type: code(['APARTMENT', 'HOUSE', 'BUSINESS']),
  customLabels: object({ resident: label, residence: label, condo: label }),
  pictures: refs('files'),
  /** The documents, which may be many: only the pages that show them ask for them. */
  documents: refs('files', { own: true, lazy: true, max: 2000 }),
  address: text({ max: 200 }),
  number: text(),
  neighborhood: text(),
  city: text({ max: 200 }),
  state: text(),
  zipCode: text(),
  country: text(),
  cnpj: text(),
  phones: texts(),
  blockNames: texts(),
  location: free(),
  googlePlaceId: text(),
  selfConfig: text({ fixed: true, default: 'ENABLED' }),
  params: object(params, {
    merge: true,
    default: Object.fromEntries(Object.entries(params).map(([name, { default: value }]) => [name, value])),
  }),
  reservationParams: object({
    numberOfSimultaneousReservations: number(),
    timeOfSimultaneousReservations: number(),
    simultaneousReservationsPeriodIsFixed: flag(),
  }),
  generalParams: free<{ accessLiberation?: Record<string, unknown> }>({ merge: true }),
  generalInfo: list(object({ label: text(), content: text() }), { fixed: true, own: true }),
  linear: hardware(
    {
      licence: '',
      receivers: [],
      residentQrCode: false,
      residentQrCodeCredits: 1,
      residentQrCodeTime: 5,
      residentPasswordFormat: 'ONLY-PASS',
    },
    // Its own people see it, and no search looks into it.
    { own: true, shown: withoutSerials },
  ),
  hardwareParams: free<Record<string, unknown>>({
    fixed: true,
    merge: true,
    default: {
      gatekeeperCanRegisterDevice: false,
      gatekeeperCanEditDevice: false,
      gatekeeperCanDeleteDevice: false,
      visitorsQRCodeFromUser: 'DISABLED',
      visitorsQRCodeFromGatekeeper: 'DISABLED',
      visitorsQRCodeFromGatekeeperDefaultCredits: 2,
      visitorsQRCodeFromGatekeeperDefaultTime: 1440,
      visitorsPasswordFromGatekeeper: 'DISABLED',
      visitorsPasswordFromGatekeeperDefaultCredits: 2,
      visitorsPasswordFromGatekeeperDefaultTime: 1440,
      visitorsFacialFromGatekeeper: 2,
      visitorsFacialFromGatekeeperDefaultTime: 1440,
      residentPrintedQrCode: false,
      visitorPrintedQrCode: false,
      visitorsFacialFromUser: 'DISABLED',
    },
  }),
  controlId: hardware(),
  hikvision: hardware(),
  intelbras: hardware(),
  utech: hardware(),
  timeZone: text({ fixed: true, default: ZONE }),
  /** The last protocol number given to an occurrence, by month. */
  protocol: free<{ month: string; sequence: number }>({ hidden: true }),
};

export type Condo = RecordOf<typeof fields>;

/** The condo's own words for one of its people, one of its units and itself, for texts that people read. */
export const wordsOf = ({ customLabels }: Condo): { resident: string; residence: string; place: string } => ({
  resident: customLabels?.resident?.singular || 'condômino',
  residence: customLabels?.residence?.singular || 'unidade',
  place: customLabels?.condo?.singular || 'condomínio',
});

/** What people see who look for a condo. */
const CARD = ['whiteLabel', 'name', 'type', 'customLabels', 'address', 'number', 'city', 'state', 'pictures', 'params'] as const;
/** Who waits for its approval can write and call as well. */
const LETTERHEAD = [...CARD, 'zipCode', 'phones'] as const;

export const condos = new Collection('condos', fields, {
  unique: [{ fields: ['whiteLabel', 'name', 'city'], folded: true, error: 'duplicate key error: the city has a condo of that name' }],
  readable: ({ user }, { _id }) => has(user, _id, ...MEMBERS, 'REQUESTER'),
  clear: ({ user }, { _id }) => has(user, _id, ...MEMBERS),
  known: ({ user }, condo) => {
    if (has(user, condo._id, ...MEMBERS)) return condo;
    return Object.fromEntries((has(user, condo._id, 'REQUESTER') ? LETTERHEAD : CARD).map((name) => [name, condo[name]]));
  },
});
