import { isNightTime } from '@lib/dates/day-parts';
import { containsText } from '@lib/text/search';
import { zoneOf } from '@records/zones/zone-of';
import type { IndexDriverDay } from './records/index-driver-day';

interface LocalFilters {
  time: string;
  jobNameOrNumberQuery: string;
  isShowingShiftsWithoutBusinessUnit: boolean;
}

/** Whether a driver day passes the filters that the server does not know. */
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
