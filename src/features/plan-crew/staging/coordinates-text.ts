import type { Maybe } from '@lib/values/presence';
import { coordinatesOf, type LatLng, type Point } from '@platform/maps/geometry';

export interface TextPoint {
  latitude: string | null;
  longitude: string | null;
}

/** Returns "41.88,-87.63". If one of the two is missing, the text is empty. */
export function coordinatesText({ latitude, longitude }: Point): string {
  return [latitude, longitude].filter((part) => part != null && part !== '').join(',');
}

/** Keeps both parts as text, because the server checks them. */
export function parseCoordinates(text: Maybe<string>): TextPoint {
  const [latitude, longitude] = (text ?? '').split(',').map((part) => part.trim());

  return { latitude: latitude || null, longitude: longitude || null };
}

export function textOfPlace(place: LatLng): string {
  return coordinatesText(coordinatesOf(place));
}
