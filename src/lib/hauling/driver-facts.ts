import type { Maybe } from '../values/presence';

const NEW_DRIVER_DAYS = 3;

/** A driver whose experience the server has not told is not taken for new. */
export function isNewDriver(driver: {
  meta?: { driver_experience?: Maybe<{ driver_days?: Maybe<number> }> };
}): boolean {
  return (driver.meta?.driver_experience?.driver_days ?? Infinity) < NEW_DRIVER_DAYS;
}
