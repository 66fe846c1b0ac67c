/**
 * The time zone of a place. Only a record has one, and `zoneOf` says which holds. The device's zone and the user's are plain
 * texts, so neither compiles where a place's is meant.
 */
declare const isZoneOfPlace: unique symbol;
export type Zone = (string & { readonly [isZoneOfPlace]: true }) | 'utc';

/** For what the server sends outside a record. */
export const isZone = (name: unknown): name is Zone => typeof name === 'string' && /\/|^utc$/i.test(name);

/**
 * Returns the time zone of the reader's device. Use it only for what belongs to no place, such as the time at which a record was
 * created. Work at a place has a zone of its own.
 */
export const readersZone = (clock: { readonly timeZoneId: string }) => clock.timeZoneId as Zone;

/**
 * The clock of the platform itself, by which its news and messages are dated. It serves last, for a record without a zone in a
 * place without one.
 */
export const PLATFORM_ZONE = 'America/Chicago' as Zone;
