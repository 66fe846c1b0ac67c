import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import type { TimedShift } from '../frame/shift';
import type { Engagements } from './engagements';

/** "Suspended from driving", "Away: Vacation", "Busy 6:00 PM", "Drafted 6:10 PM", "Availability unknown". */
export function useEngagementTexts() {
  const formatDateTime = useFormatDateTime();
  const startOf = (shift: TimedShift) => formatDateTime(shift.startAt, 'LT', { timeZone: zoneOf(shift) });

  return ({ shifts, drafts, absences, obstacle, isUnsure }: Engagements<TimedShift>): string[] =>
    uniq([
      ...(obstacle ? [obstacle] : []),
      ...absences.map(({ description }) => joinPresent(['Away', description], ': ')),
      ...shifts.map((shift) => `Busy ${startOf(shift)}`),
      ...drafts.map((shift) => `Drafted ${startOf(shift)}`),
      ...(isUnsure ? ['Availability unknown'] : []),
    ]);
}
