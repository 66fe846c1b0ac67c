/**
 * The time zone of a place. Get it from a record with `zoneOf`. The time zones of the device and of the user are plain texts. So
 * the compiler refuses them where a place's zone is needed.
 */
declare const isZoneOfPlace: unique symbol;
export type Zone = (string & { readonly [isZoneOfPlace]: true }) | 'utc';

/** Checks a zone that the server sends outside a record. */
export const isZone = (name: unknown): name is Zone => typeof name === 'string' && /\/|^utc$/i.test(name);

/**
 * Returns the time zone of the user's device. Use it only for times that belong to no place, such as when a record was created.
 * Work at a place uses that place's zone.
 */
export const readersZone = (clock: { readonly timeZoneId: string }) => clock.timeZoneId as Zone;

/**
 * The time zone of the platform's own news and messages. It is also the last choice for a record if neither
 * the record nor its place has one.
 */
export const PLATFORM_ZONE = 'America/Chicago' as Zone;
