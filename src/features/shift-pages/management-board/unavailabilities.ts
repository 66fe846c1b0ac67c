import type { Owner } from '@core/services/owner';
import { QueryAll } from '@data/loading/query-all';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** The drivers and vehicles of a trucker that are away for any part of a day. */
export function fetchUnavailabilities({ app }: Pick<Owner, 'app'>, truckerId: string, day: Day) {
  const zone = app.use(NavHierarchy).timeZoneId;

  return app.use(QueryAll).perform('resource-unavailability', {
    filter: {
      organization: `Trucker|${truckerId}`,
      'start-at-max': endOfDay(day, zone).toISOString(),
      'end-at-min': startOfDay(day, zone).toISOString(),
    },
    include: 'resource',
  });
}
