import type { Zone } from '@lib/dates/zone';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';

interface LabelledShift {
  id: string;
  startAt: Maybe<Date>;
  timeZoneId: Maybe<Zone>;
  sellerOperationsContact: Maybe<{ name: Maybe<string> }>;
  acceptedTrucker: Maybe<{ companyName: Maybe<string> }>;
  jobScheduleShift: Maybe<{ job: Maybe<{ jobProductionPlan: Maybe<{ jobName: Maybe<string> }> }> }>;
}

/** How a shift, or a light copy of one, reads among the choices for a ticket. */
export function useShiftLabels() {
  const formatWhen = useFormatWhen();

  return {
    labelOf: (shift: LabelledShift) =>
      joinPresent(
        [
          shift.sellerOperationsContact?.name ?? 'No driver',
          formatWhen(shift.startAt, { timeZone: shift.timeZoneId }),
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
