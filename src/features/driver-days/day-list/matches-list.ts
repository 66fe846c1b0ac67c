import { isNightTime } from '@lib/dates/day-parts';
import { containsText } from '@lib/text/search';
import { zoneOf } from '@records/zones/zone-of';
import type { IndexDriverDay } from './records/index-driver-day';

interface LocalFilters {
  time: string;
  jobNameOrNumberQuery: string;
  isShowingShiftsWithoutBusinessUnit: boolean;
}

/** The filters that narrow what is loaded. */
export function matchesList(day: IndexDriverDay, filters: LocalFilters): boolean {
  const plans = day.tenderJobScheduleShifts.map(({ jobProductionPlan }) => jobProductionPlan);
  const query = filters.jobNameOrNumberQuery.trim();
  const isNight = isNightTime(day.earliestStartAt, zoneOf(day));

  return (
    (filters.time === 'all' || !filters.time || (filters.time === 'night') === isNight) &&
    (!query ||
      plans.some((plan) => [plan?.jobName, plan?.jobNumber].some((text) => containsText(text, query)))) &&
    (!filters.isShowingShiftsWithoutBusinessUnit || plans.some((plan) => plan && !plan.businessUnitId))
  );
}
