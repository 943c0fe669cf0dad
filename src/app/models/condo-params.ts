/** One feature switch: the key under which a condo keeps it, and the codes it takes, each under its own name. */
type Param<Code extends string> = { readonly KEY: string } & { readonly [C in Code]: C };

function param<Code extends string>(key: string, ...codes: Code[]): Param<Code> {
  return { KEY: key, ...Object.fromEntries(codes.map((code) => [code, code])) } as Param<Code>;
}

const toggle = (key: string) => param(key, 'ENABLED', 'DISABLED');

export const PARAMS = {
  NEW_USERS: param('newUsers', 'NEED_REQUEST', 'NO_NEED_REQUEST'),
  PUBLIC_OCCURRENCE_CREATION: param('publicOccurrencesCreation', 'ONLY_ADMINS', 'ANYONE'),
  PRIVATE_OCCURRENCE_CREATION: param('privateOccurrencesCreation', 'ONLY_ADMINS', 'ANYONE'),
  COMMENTS_MODERATION: param('commentsModeration', 'NONE', 'REQUIRED'),
  RESIDENCE_CREATION: param('residenceCreation', 'PERMITTED', 'PROHIBITED'),
  FINANCE: param('finance', 'ONLY_ADMINS', 'ANYONE'),
  MAINTENANCE_TICKETS_VISIBILITY: param('maintenanceTicketsVisibility', 'RESTRICTED', 'ANYONE'),
  ACCESS_CONTROL: toggle('accessControl'),
  ACCESS_LIBERATION: toggle('accessLiberation'),
  DEVICE_ACCESS_REQUEST: toggle('deviceAccessRequest'),
  DELIVERIES: toggle('deliveries'),
  KEYS: toggle('keys'),
  GATE_NOTEBOOK: toggle('gateNotebook'),
  VOTING: toggle('voting'),
  RESERVATIONS: toggle('reservations'),
  DOCUMENTS: toggle('condoDocuments'),
  ADS: toggle('ads'),
  MAINTENANCE: toggle('maintenance'),
  MAINTENANCE_TICKETS: toggle('maintenanceTickets'),
  LOST_AND_FOUNDS: toggle('lostAndFounds'),
  CONDO_RATING: toggle('condoRating'),
  CONDO_FAQ: toggle('condoFaq'),
  ADVICES: toggle('advices'),
  OCCURRENCES: toggle('occurrences'),
  VIRTUAL_KEY: toggle('virtualKey'),
  CAMERAS: toggle('cameras'),
  SEARCHABLE: toggle('searchable'),
  PETS: toggle('pets'),
  PANIC_BUTTON: toggle('panicButton'),
  INTERCOM: toggle('intercom'),
  GATE_CHAT: toggle('gateChat'),
  RESIDENCE_HARDWARE_EVENTS_HISTORY: toggle('residenceHardwareEventsHistory'),
};

/** What holds in a condo that was never configured. A condo that sends switches of its own gets none of these. */
export const DEFAULT_PARAMS: Readonly<Record<string, string>> = {
  newUsers: 'NEED_REQUEST',
  publicOccurrencesCreation: 'ONLY_ADMINS',
  privateOccurrencesCreation: 'ONLY_ADMINS',
  commentsModeration: 'NONE',
  residenceCreation: 'PROHIBITED',
  finance: 'ONLY_ADMINS',
  maintenanceTicketsVisibility: 'RESTRICTED',
  accessLiberation: 'ENABLED',
  deviceAccessRequest: 'ENABLED',
  deliveries: 'ENABLED',
  keys: 'ENABLED',
  voting: 'ENABLED',
  reservations: 'ENABLED',
  condoDocuments: 'ENABLED',
  ads: 'ENABLED',
  maintenance: 'ENABLED',
  maintenanceTickets: 'ENABLED',
  lostAndFounds: 'ENABLED',
  condoRating: 'ENABLED',
  condoFaq: 'ENABLED',
  advices: 'ENABLED',
  occurrences: 'ENABLED',
  virtualKey: 'DISABLED',
  cameras: 'DISABLED',
  pets: 'ENABLED',
  panicButton: 'ENABLED',
  intercom: 'DISABLED',
  gateChat: 'DISABLED',
  residenceHardwareEventsHistory: 'DISABLED',
};
