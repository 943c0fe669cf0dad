/** One feature switch: the key under which a condo keeps it, and the codes it takes, each under its own name. */
type Param<Code extends string> = { readonly KEY: string } & { readonly [C in Code]: C };

/** The first code holds in a condo that was never configured. */
function param<Code extends string>(key: string, ...codes: Code[]): Param<Code> {
  return { KEY: key, ...Object.fromEntries(codes.map((code) => [code, code])) } as Param<Code>;
}

const on = (key: string) => param(key, 'ENABLED', 'DISABLED');
const off = (key: string) => param(key, 'DISABLED', 'ENABLED');

export const PARAMS = {
  NEW_USERS: param('newUsers', 'NEED_REQUEST', 'NO_NEED_REQUEST'),
  PUBLIC_OCCURRENCE_CREATION: param('publicOccurrencesCreation', 'ONLY_ADMINS', 'ANYONE'),
  PRIVATE_OCCURRENCE_CREATION: param('privateOccurrencesCreation', 'ONLY_ADMINS', 'ANYONE'),
  COMMENTS_MODERATION: param('commentsModeration', 'NONE', 'REQUIRED'),
  RESIDENCE_CREATION: param('residenceCreation', 'PROHIBITED', 'PERMITTED'),
  FINANCE: param('finance', 'ONLY_ADMINS', 'ANYONE'),
  MAINTENANCE_TICKETS_VISIBILITY: param('maintenanceTicketsVisibility', 'RESTRICTED', 'ANYONE'),
  ACCESS_CONTROL: on('accessControl'),
  ACCESS_LIBERATION: on('accessLiberation'),
  DEVICE_ACCESS_REQUEST: on('deviceAccessRequest'),
  DELIVERIES: on('deliveries'),
  KEYS: on('keys'),
  GATE_NOTEBOOK: on('gateNotebook'),
  VOTING: on('voting'),
  RESERVATIONS: on('reservations'),
  DOCUMENTS: on('condoDocuments'),
  ADS: on('ads'),
  MAINTENANCE: on('maintenance'),
  MAINTENANCE_TICKETS: on('maintenanceTickets'),
  LOST_AND_FOUNDS: on('lostAndFounds'),
  CONDO_RATING: on('condoRating'),
  CONDO_FAQ: on('condoFaq'),
  ADVICES: on('advices'),
  OCCURRENCES: on('occurrences'),
  VIRTUAL_KEY: off('virtualKey'),
  CAMERAS: off('cameras'),
  SEARCHABLE: on('searchable'),
  PETS: on('pets'),
  PANIC_BUTTON: on('panicButton'),
  INTERCOM: off('intercom'),
  GATE_CHAT: off('gateChat'),
  RESIDENCE_HARDWARE_EVENTS_HISTORY: off('residenceHardwareEventsHistory'),
};

/** A condo that sends switches of its own gets none of these. */
export const DEFAULT_PARAMS: Readonly<Record<string, string>> = Object.fromEntries(
  Object.values(PARAMS).map(({ KEY, ...codes }) => [KEY, Object.keys(codes)[0]]),
);
