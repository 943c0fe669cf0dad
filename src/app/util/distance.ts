/**
 * Measures the distance between two points in degrees by the haversine formula, on a sphere.
 */
type Degrees = [latitude: number, longitude: number];

/** The great-circle distance. */
export function distanceInMeters([latitudeA, longitudeA]: Degrees, [latitudeB, longitudeB]: Degrees): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const haversine = (degrees: number) => Math.sin(radians(degrees) / 2) ** 2;
  // Ranges from 0 for the same point to 1 for opposite ones.
  const chord =
    haversine(latitudeB - latitudeA) + Math.cos(radians(latitudeA)) * Math.cos(radians(latitudeB)) * haversine(longitudeB - longitudeA);
  const earthRadius = 6_371_000;
  return 2 * earthRadius * Math.asin(Math.sqrt(chord));
}
