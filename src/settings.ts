/**
 * What the installed app can't take from its own address: the REST host, and the app's identifier at the push service.
 * `scripts/phone.mjs` writes both into its page.
 */
declare const API_ORIGIN: string | undefined;
declare const PUSH_APPLICATION: string | undefined;
const origin = typeof API_ORIGIN === 'undefined' ? location.origin : API_ORIGIN;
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
  termsUrl: `${origin}/privacidade`,
  /** Opens a chat with a phone number. */
  chatUrl: 'https://api.whatsapp.com/send',
  supportEmail: 'suporte@moradix.test',
  /** The folder of the manual's pictures. */
  manualPicturesUrl: 'assets/img/manual/',
  /** Where people rate the app. Google knows it by its identifier, Apple by a number that comes with the first publication. */
  googleStoreUrl: 'https://play.google.com/store/apps/details?id=',
  appleStoreUrl: 'https://apps.apple.com/br/search?term=Quintrel',
  pushApplicationId: typeof PUSH_APPLICATION === 'undefined' ? '' : PUSH_APPLICATION,
};

export const DeviceSettings = {
  /** A browser counts as the installed app, so that push notifications and badges live in it. */
  simulatedPhone: true,
};
