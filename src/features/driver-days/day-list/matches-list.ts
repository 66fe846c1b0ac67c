import { isNightTime } from '@lib/dates/day-parts';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { splitCommaList } from '@lib/lists/membership';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import type { IndexDriverDay } from './records/index-driver-day';

interface LocalFilters {
  time: string;
  jobNameOrNumberQuery: string;
  isShowingShiftsWithoutBusinessUnit: boolean;
}

const RECORDS_OF = {
  drivers: (day) => [day.driverId],
  truckers: (day) => [day.truckerId],
  trailerClassifications: (day) => [day.trailerClassificationId],
  tractors: (day) => [day.tractorId, ...day.tenderJobScheduleShifts.map(({ tractorId }) => tractorId)],
  trailers: (day) => [day.trailerId, ...day.tenderJobScheduleShifts.map(({ trailerId }) => trailerId)],
  businessUnits: (day) =>
    day.tenderJobScheduleShifts.map(({ jobProductionPlan }) => jobProductionPlan?.businessUnitId),
} satisfies Record<string, (day: IndexDriverDay) => Maybe<string>[]>;

type RecordFilter = keyof typeof RECORDS_OF;
const FILTER_NAMES = Object.keys(RECORDS_OF) as RecordFilter[];

/** The filters that the server applies to the days of the range, for those of the night before. */
export function matchesRecords(day: IndexDriverDay, filters: Record<RecordFilter, string>): boolean {
  return FILTER_NAMES.every((name) => {
    const chosen = splitCommaList(filters[name]);

    return chosen.length === 0 || RECORDS_OF[name](day).some((id) => id && chosen.includes(id));
  });
}

/** The filters that narrow what is loaded. */
export function matchesList(day: IndexDriverDay, filters: LocalFilters): boolean {
  const plans = day.tenderJobScheduleShifts.map(({ jobProductionPlan }) => jobProductionPlan);
  const query = filters.jobNameOrNumberQuery.trim();
  const isNight = isNightTime(day.earliestStartAt, day.timeZoneId ?? DEFAULT_TIME_ZONE_ID);

  return (
    (filters.time === 'all' || !filters.time || (filters.time === 'night') === isNight) &&
    (!query ||
      plans.some((plan) => [plan?.jobName, plan?.jobNumber].some((text) => containsText(text, query)))) &&
    (!filters.isShowingShiftsWithoutBusinessUnit || plans.some((plan) => plan && !plan.businessUnitId))
  );
}
