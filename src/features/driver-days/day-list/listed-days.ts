import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { IncludeTree } from '@data/records/includes';
import { type Day, daysBetween, startOfDay } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DRIVER_DAY_INDEX_QUERY, OVERNIGHT_INCLUDES, REFRESH_INCLUDES } from './list-queries';
import type { IndexDriverDay } from './records/index-driver-day';

const MOST_EXCLUDED_SHIFTS = 100;
const TYPE = 'driver-day.index.trucker-shift-set';

const idsOf = (records: readonly { id: string }[]) => records.map(({ id }) => id).join(',');
const byDriver = (days: readonly IndexDriverDay[]) => sortBy(days, (day) => day.driver?.name);

export interface DaysRequest {
  /** "broker", "customer" or "trucker", and its id. */
  owner: Record<string, string>;
  /** The user's filters, without the days. */
  filter: Record<string, unknown>;
  startOn: Day;
  endOn: Day;
}

/** The days, and the request that found them. After midnight, the page's own dates are already those of the new day. */
export interface ListedDays extends DaysRequest {
  days: readonly IndexDriverDay[];
}

/** `held` are days that are listed already. They only need a refresh. */
export function* loadListedDays(
  app: Owner['app'],
  request: DaysRequest,
  held: readonly IndexDriverDay[],
): Flow<readonly IndexDriverDay[]> {
  const range = { 'start-on-min': request.startOn, 'start-on-max': request.endOn };
  if (held.length === 0) return byDriver(yield* queryDays(app, request, range));

  const added = yield* queryDays(app, request, { ...range, not_id: idsOf(held) });
  const kept = yield* queryDays(app, request, { ...range, id: idsOf(held) }, REFRESH_INCLUDES);

  // If a shift has joined a day since, the refresh lacks its plan. So this day is loaded again.
  const daysWithNewShifts = kept.filter((day) =>
    day.tenderJobScheduleShifts.some(({ jobScheduleShift }) => !jobScheduleShift),
  );
  if (daysWithNewShifts.length > 0) yield* queryDays(app, request, { id: idsOf(daysWithNewShifts) });

  return byDriver([...kept, ...added]);
}

/** Loads the days that began before the first listed day and were still going on at midnight. */
export function* loadOvernightDays(
  app: Owner['app'],
  { days: listed, ...request }: ListedDays,
): Flow<readonly IndexDriverDay[]> {
  const { owner, startOn } = request;
  const listedShifts = listed.flatMap((day) => day.tenderJobScheduleShifts).slice(0, MOST_EXCLUDED_SHIFTS);
  const shifts = yield* app.use(QueryAll).perform('driver-day.index.tender-job-schedule-shift', {
    filter: {
      not_id: idsOf(listedShifts) || undefined,
      active_as_of: startOfDay(startOn, app.use(NavHierarchy).branchTimeZoneId).toISOString(),
      cancelled: false,
      tender_type: 'BrokerTender',
      related_tender_status: 'accepted',
      ...owner,
    },
    sort: 'sellerOperationsContact.name',
    include: OVERNIGHT_INCLUDES,
  });
  const days = uniq(compact(shifts.map(({ truckerShiftSet }) => truckerShiftSet))).filter(
    (day) => (day.earliestStartAtDay ?? startOn) < startOn,
  );

  // Loads whole days, because the filters apply to driver days, and a day may have more shifts than the one that was found.
  return days.length > 0 ? byDriver(yield* queryDays(app, request, { id: idsOf(days) })) : [];
}

function queryDays(
  app: Owner['app'],
  { owner, filter }: DaysRequest,
  only: Record<string, string>,
  include: IncludeTree = DRIVER_DAY_INDEX_QUERY.includes,
) {
  return app
    .use(QueryAll)
    .perform(TYPE, { filter: { ...filter, ...owner, ...only }, sort: 'driver.name', include });
}

export interface DateGroup {
  day: Day;
  driverDays: readonly IndexDriverDay[];
}

/** Returns a group for each day of the range, up to the last day with a shift. */
export function groupByDate(driverDays: readonly IndexDriverDay[], startOn: Day, endOn: Day): DateGroup[] {
  const days = endOn > startOn ? daysBetween(startOn, endOn) : [startOn];
  const startsFrom = (day: Day) =>
    driverDays.some(({ earliestStartAtDay: at }) => at && at >= day && at <= (days.at(-1) ?? day));

  return days.filter(startsFrom).map((day) => ({
    day,
    driverDays: driverDays.filter(({ earliestStartAtDay }) => earliestStartAtDay === day),
  }));
}
