import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { type Placed, zoneOf } from '@records/zones/zone-of';

type LabelledShift = Placed & {
  id: string;
  startAt: Maybe<Date>;
  sellerOperationsContact: Maybe<{ name: Maybe<string> }>;
  acceptedTrucker: Maybe<{ companyName: Maybe<string> }>;
  jobScheduleShift: Maybe<{ job: Maybe<{ jobProductionPlan: Maybe<{ jobName: Maybe<string> }> }> }>;
};

/** Returns functions that describe a shift by its driver and start, for a list of choices. */
export function useShiftLabels() {
  const formatWhen = useFormatWhen();

  return {
    labelOf: (shift: LabelledShift) =>
      joinPresent(
        [
          shift.sellerOperationsContact?.name ?? 'No driver',
          formatWhen(shift.startAt, { timeZone: zoneOf(shift) }),
        ],
        ' · ',
      ),
    descriptionOf: (shift: LabelledShift) =>
      joinPresent(
        [
          shift.jobScheduleShift?.job?.jobProductionPlan?.jobName,
          shift.acceptedTrucker?.companyName,
          `#${shift.id}`,
        ],
        ' · ',
      ),
  };
}
