/**
 * Gathers helpers for texts, hours of the day, distances, files and random digits. The search key
 * builds on `stripAccents`, and both hour conversions go through `shiftHour` with opposite signs.
 * No state is kept between calls, but the hours depend on the device's clock and time zone.
 */
export function capitalizeText(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** Each word with a capital and small letters. */
export function capitalizeWords(text = ''): string {
  return text
    .split(' ')
    .map((word) => capitalizeText(word.toLowerCase()))
    .join(' ');
}

export function stripAccents(text: string): string {
  // NFD splits "é" into "e" and a combining mark, which the pattern then removes.
  return text.normalize('NFD').replace(/[\u0300-\u036f]/g, '');
}

/** A search key: lower-case letters and digits alone. */
export function removeAccents(text: string | null | undefined): string {
  // The ligatures don't decompose, so they must be spelled out before `\W` would drop them. "São
  // João 2" gives "saojoao2"; null gives "".
  return stripAccents((text ?? '').toLowerCase())
    .replaceAll('æ', 'ae')
    .replaceAll('œ', 'oe')
    .replace(/\W/g, '');
}

/** A plain text as the markup that reads the same: "2 &lt; 3". */
export function asMarkup(text: string): string {
  // One pass over the text, so the "&" of a fresh "&lt;" isn't escaped again.
  return text.replace(/[&<>]/g, (sign) => ({ '&': '&amp;', '<': '&lt;', '>': '&gt;' })[sign]!);
}

export function hourToUtc(hour: number): number {
  return shiftHour(hour, new Date().getTimezoneOffset());
}

export function hourFromUtc(hour: number): number {
  return shiftHour(hour, -new Date().getTimezoneOffset());
}

function shiftHour(hour: number, minutes: number): number {
  const date = new Date();
  // `setHours` carries surplus minutes into hours and days: 22 with 180 more minutes comes out as
  // 1.
  date.setHours(hour, date.getMinutes() + minutes);
  return date.getHours();
}

/** Latitude and longitude in degrees. */
export type Position = [latitude: number, longitude: number];

/** The great-circle distance. */
export function distanceInMeters([latitudeA, longitudeA]: Position, [latitudeB, longitudeB]: Position): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const haversine = (degrees: number) => Math.sin(radians(degrees) / 2) ** 2;
  const chord =
    haversine(latitudeB - latitudeA) + Math.cos(radians(latitudeA)) * Math.cos(radians(latitudeB)) * haversine(longitudeB - longitudeA);
  const earthRadius = 6_371_000;
  return 2 * earthRadius * Math.asin(Math.sqrt(chord));
}

export function readAsDataUrl(data?: Blob | null): Promise<string> {
  return new Promise((resolve, reject) => {
    if (!data) {
      reject(new Error('No data detected'));
      return;
    }
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => {
      console.log(reader.error);
      reject(reader.error);
    };
    reader.readAsDataURL(data);
  });
}

export function randomHex(count: number): string {
  // 256 is a multiple of 16, so the remainder favours no digit.
  return Array.from(crypto.getRandomValues(new Uint8Array(count)), (byte) => (byte % 16).toString(16)).join('');
}
