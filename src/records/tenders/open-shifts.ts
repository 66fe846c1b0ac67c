import type { Maybe } from '@lib/values/presence';
import { isEndedTenderStatus } from './tender-statuses';

interface Offer<Shift> {
  status: Maybe<string>;
  tenderJobScheduleShifts: readonly Shift[];
}

/** Returns the shifts that a tender still offers. If some were withdrawn, the tender keeps its status. */
export function openShiftsOf<Shift extends { cancelledAt: Maybe<Date> }>(tender: Offer<Shift>): Shift[] {
  return tender.tenderJobScheduleShifts.filter(({ cancelledAt }) => !cancelledAt);
}

/** Whether all shifts of a tender were withdrawn. Its status may still be "offered" or "accepted". */
export function isWithdrawn(tender: Offer<{ cancelledAt: Maybe<Date> }>): boolean {
  return (
    !isEndedTenderStatus(tender.status) &&
    tender.tenderJobScheduleShifts.length > 0 &&
    openShiftsOf(tender).length === 0
  );
}
