import { groupToMap } from '@lib/lists/group-by';
import { sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { METERS_PER_MILE } from '@lib/units/distance';
import type { Maybe } from '@lib/values/presence';
import { countsInTotals } from '@records/time-sheets/counts-in-totals';

interface Day {
  driver: Maybe<{ id: string; name: Maybe<string> }>;
  timeSheet: Maybe<{ status: Maybe<string>; durationMinutes: number; productiveMinutes: number }>;
  odometerDistance: Maybe<number>;
  odometerUnitOfMeasure: Maybe<string>;
}

export function odometerMiles({ odometerDistance, odometerUnitOfMeasure }: Day): number {
  return (odometerDistance ?? 0) * (odometerUnitOfMeasure === 'mile' ? 1 : 1000 / METERS_PER_MILE);
}

/** Each driver's time, the most approved time first. Rejected sheets count nowhere. */
export function driverSummaries(days: readonly Day[]) {
  const counted = days.filter(({ driver, timeSheet }) => driver && timeSheet && countsInTotals(timeSheet));
  const minutesOf = (some: readonly Day[]) => sumBy(some, (day) => day.timeSheet?.durationMinutes);

  const summaries = [...groupToMap(counted, (day) => day.driver?.id).values()].map((own) => {
    const approved = own.filter((day) => day.timeSheet?.status === 'approved');

    return {
      id: own[0].driver?.id,
      name: own[0].driver?.name,
      dayCount: approved.length,
      durationMinutes: minutesOf(approved),
      productiveMinutes: sumBy(approved, (day) => day.timeSheet?.productiveMinutes),
      minutesAwaitingApproval: minutesOf(own) - minutesOf(approved),
      minutesTotal: minutesOf(own),
      odometerDistance: sumBy(approved, odometerMiles),
    };
  });

  return sortByDescending(summaries, 'durationMinutes');
}
