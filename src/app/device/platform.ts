import { isPlatform } from '@ionic/core/components';
import { DeviceSettings } from '../../settings';

export function isInstalledApp(): boolean {
  return isPlatform('hybrid') || DeviceSettings.simulatedPhone;
}

export function isIos(): boolean {
  // An iPad that presents itself as a desktop calls itself "MacIntel".
  return isPlatform('ios') || isPlatform('ipad') || isPlatform('iphone') || ['iPad', 'iPhone', 'MacIntel'].includes(navigator.platform);
}
