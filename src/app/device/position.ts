import { isPlatform } from '@ionic/core/components';

export interface Position {
  latitude: number;
  longitude: number;
}

/** Since the start of the app. Android's web view can't be asked: it says no, whatever the person has allowed. */
let hasWorked = false;

/** Whether the app may read the position already; fails where the platform can't tell. */
export async function hasPositionPermission(): Promise<boolean> {
  return (hasWorked && isPlatform('hybrid')) || (await navigator.permissions.query({ name: 'geolocation' })).state === 'granted';
}

/**
 * Takes as long as the phone does: without a line it may look for satellites for a minute. Fails with the error of the web's
 * geolocation: its `code` is 1 when the person refuses.
 */
export async function getPosition(): Promise<Position> {
  const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, { enableHighAccuracy: true }),
  );
  hasWorked = true;
  return { latitude: coords.latitude, longitude: coords.longitude };
}
