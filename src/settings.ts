/**
 * The REST host fixed by the build (`ng build --define API_ORIGIN="'https://…'"`).
 * Without it the app talks to the address that it was loaded from.
 */
declare const API_ORIGIN: string | undefined;
const origin = typeof API_ORIGIN === 'undefined' ? location.origin : API_ORIGIN;
/** The identifier of this app at the push service, which builds for phones bring along (`scripts/phone.mjs`). */
declare const PUSH_APPLICATION: string | undefined;
const socketOrigin = origin.replace(/^http/, 'ws');

export const API_V1_URL = `${origin}/api/v1/`;
export const API_V2_URL = `${origin}/api/v2/`;
export const SOCKET_URL = `${socketOrigin}/`;

export const AppEnvironment = {
  production: false,
  /** The brand's identifier at the REST service: only its condos are shown. */
  whiteLabel: '5f8d0d55b54764421b7156c1',
  apiUrl: API_V1_URL,
  socketUrl: socketOrigin,
  /** Host of the web page that visitors' QR codes point to. */
  qrCodeUrl: origin.replace(/^\w+:\/\//, ''),
};

/** Services that the app asks beside the REST service. */
export const OutsideServices = {
  postalCodeUrl: `${origin}/`,
  termsUrl: `${origin}/terms`,
  /** Opens a chat with a phone number. */
  chatUrl: 'https://api.whatsapp.com/send',
  supportEmail: 'suporte@moradix.test',
  pushApplicationId: typeof PUSH_APPLICATION === 'undefined' ? '' : PUSH_APPLICATION,
};

export const DeviceSettings = {
  /** A browser counts as the installed app, so that push notifications and badges live in it. */
  simulatedPhone: true,
};
