import type { Maybe } from '../values/presence';

const NEW_DRIVER_DAYS = 3;

/** If the server has not sent a driver's experience, the driver does not count as new. */
export function isNewDriver(driver: {
  meta?: { driver_experience?: Maybe<{ driver_days?: Maybe<number> }> };
}): boolean {
  return (driver.meta?.driver_experience?.driver_days ?? Infinity) < NEW_DRIVER_DAYS;
}
