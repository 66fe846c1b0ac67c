import type { Maybe } from '@lib/values/presence';

/** Degrees. Records hold them as text; maps and devices give numbers. */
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

/** Writes both fields; nothing clears both. */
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
