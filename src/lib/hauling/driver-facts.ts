import type { Maybe } from '../values/presence';

const NEW_DRIVER_DAYS = 3;

interface TimeCardDetail {
  invoices?: Maybe<readonly unknown[]>;
}

/** A driver whose experience the server has not told is not taken for new. */
export function isNewDriver(driver: {
  meta?: { driver_experience?: Maybe<{ driver_days?: Maybe<number> }> };
}): boolean {
  return (driver.meta?.driver_experience?.driver_days ?? Infinity) < NEW_DRIVER_DAYS;
}

/** @public */
export function hasInvoicedTimeCardDetails(
  holders: readonly { time_card_details?: Maybe<TimeCardDetail | TimeCardDetail[]> }[],
): boolean {
  return holders.flatMap((holder) => holder.time_card_details ?? []).some(({ invoices }) => invoices?.length);
}
