import type { Maybe } from '@lib/values/presence';

/** A position in degrees. Records hold coordinates as text, while maps and devices use numbers. */
export interface Coordinates {
  latitude: Maybe<string | number>;
  longitude: Maybe<string | number>;
}

type Located<Prefix extends string> = Record<`${Prefix}${'Latitude' | 'Longitude'}`, Maybe<string>>;

export function coordinatesOf<Prefix extends string>(
  located: NoInfer<Located<Prefix>>,
  prefix: Prefix,
): Coordinates {
  return { latitude: located[`${prefix}Latitude`], longitude: located[`${prefix}Longitude`] };
}

/** Sets the latitude and the longitude. Without a position, it clears both. */
export function setCoordinates<Prefix extends string>(
  located: NoInfer<Located<Prefix>>,
  prefix: Prefix,
  coordinates: Maybe<Coordinates>,
): void {
  Object.assign(located, {
    [`${prefix}Latitude`]: coordinates?.latitude?.toString() ?? null,
    [`${prefix}Longitude`]: coordinates?.longitude?.toString() ?? null,
  });
}
