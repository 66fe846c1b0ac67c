import { formatJobLabel } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import type { Shift, TimedShift } from './shift';

/** A working shift, or a copy of it, that knows its job. */
export type NamedShift = TimedShift & {
  readonly jobProductionPlan: Pick<
    NonNullable<Shift['jobProductionPlan']>,
    'id' | 'jobName' | 'jobNumber'
  > | null;
};

/**
 * Returns a function that names a shift, so that a driver with several shifts knows which one is meant: "Route 9 Overlay |
 * 24-118, Mon, Dec 28, 7:00 AM".
 */
export function useNameShift(): (shift: NamedShift) => string {
  const formatWhen = useFormatWhen();

  return (shift) =>
    joinPresent(
      [formatJobLabel(shift.jobProductionPlan), formatWhen(shift.startAt, { timeZone: zoneOf(shift) })],
      ', ',
    );
}
