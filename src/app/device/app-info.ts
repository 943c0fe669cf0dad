import { version } from '../../../package.json';
import { appId } from '../../../phone/capacitor.config.json';
import { OutsideServices } from '../../settings';
import { openOutside } from './browser';
import { native } from './native';
import { isIos } from './platform';

/** The version of the installed app as the phone knows it; in a browser, as it was built. */
export async function appVersion(): Promise<string> {
  const app = native('App');
  return app ? ((await app['getInfo']()) as { version: string }).version : version;
}

/** Opens the app's page in the store, where people rate it. */
export function openStore(): void {
  openOutside(isIos() ? OutsideServices.appleStoreUrl : OutsideServices.googleStoreUrl + appId);
}
