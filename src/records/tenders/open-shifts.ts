import type { Maybe } from '@lib/values/presence';

interface Offer<Shift> {
  status: Maybe<string>;
  tenderJobScheduleShifts: readonly Shift[];
}

/** The shifts that a tender still offers. Taking one back leaves the tender's status as it was. */
export function openShiftsOf<Shift extends { cancelledAt: Maybe<Date> }>(tender: Offer<Shift>): Shift[] {
  return tender.tenderJobScheduleShifts.filter(({ cancelledAt }) => !cancelledAt);
}

/** An offer of which nothing is left to be answered. */
export function isWithdrawn(tender: Offer<{ cancelledAt: Maybe<Date> }>): boolean {
  return (
    tender.status === 'offered' &&
    tender.tenderJobScheduleShifts.length > 0 &&
    openShiftsOf(tender).length === 0
  );
}
