export interface Position {
  latitude: number;
  longitude: number;
}

/** Whether the app may read the position already; fails where the platform can't tell. */
export async function hasPositionPermission(): Promise<boolean> {
  return (await navigator.permissions.query({ name: 'geolocation' })).state === 'granted';
}

/** Fails with the error of the web's geolocation: its `code` is 1 when the person refuses. */
export function getPosition(): Promise<Position> {
  return new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(({ coords: { latitude, longitude } }) => resolve({ latitude, longitude }), reject, {
      enableHighAccuracy: true,
    }),
  );
}
