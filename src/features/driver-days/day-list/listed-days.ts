import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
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

export interface ListedDays {
  days: readonly IndexDriverDay[];
  /** Those that began before the first day, and were still at work at midnight. */
  overnight: readonly IndexDriverDay[];
}

export interface DaysRequest {
  /** "broker", "customer" or "trucker", and its id. */
  owner: Record<string, string>;
  filter: Record<string, unknown>;
  startOn: Day;
  /** What is listed already, and needs only to be refreshed. */
  held: readonly IndexDriverDay[];
}

export function* loadListedDays(app: Owner['app'], request: DaysRequest): Flow<ListedDays> {
  const days = yield* loadDays(app, request);
  const overnight = yield* loadOvernight(app, request, days);

  return { days: byDriver(days), overnight: byDriver(overnight.filter((day) => !days.includes(day))) };
}

function* loadDays(app: Owner['app'], { owner, filter, held }: DaysRequest): Flow<IndexDriverDay[]> {
  const query = (only: Record<string, string>, include: typeof DRIVER_DAY_INDEX_QUERY.includes | string[]) =>
    app
      .use(QueryAll)
      .perform(TYPE, { filter: { ...owner, ...filter, ...only }, sort: 'driver.name', include });
  if (held.length === 0) return yield* query({}, DRIVER_DAY_INDEX_QUERY.includes);

  const added = yield* query({ not_id: idsOf(held) }, DRIVER_DAY_INDEX_QUERY.includes);
  const kept = yield* query({ id: idsOf(held) }, REFRESH_INCLUDES);

  return [...kept, ...added];
}

function* loadOvernight(
  app: Owner['app'],
  { owner, startOn }: DaysRequest,
  days: readonly IndexDriverDay[],
): Flow<IndexDriverDay[]> {
  const nav = app.use(NavHierarchy);
  yield* waitUntil(() => nav.branch !== null);

  const known = days.flatMap((day) => day.tenderJobScheduleShifts).slice(0, MOST_EXCLUDED_SHIFTS);
  const shifts = yield* app.use(QueryAll).perform('driver-day.index.tender-job-schedule-shift', {
    filter: {
      not_id: idsOf(known),
      active_as_of: startOfDay(startOn, nav.branchTimeZoneId).toISOString(),
      cancelled: false,
      tender_type: 'BrokerTender',
      related_tender_status: 'accepted',
      ...owner,
    },
    sort: 'sellerOperationsContact.name',
    include: OVERNIGHT_INCLUDES,
  });

  return uniq(compact(shifts.map(({ truckerShiftSet }) => truckerShiftSet))).filter(
    (day) => (day.earliestStartAtDay ?? startOn) < startOn,
  );
}

export interface DateGroup {
  day: Day;
  driverDays: readonly IndexDriverDay[];
}

/** A group for each day of the range, up to the last on which somebody starts. */
export function groupByDate(driverDays: readonly IndexDriverDay[], startOn: Day, endOn: Day): DateGroup[] {
  const days = endOn > startOn ? daysBetween(startOn, endOn) : [startOn];
  const startsFrom = (day: Day) =>
    driverDays.some(({ earliestStartAtDay: at }) => at && at >= day && at <= (days.at(-1) ?? day));

  return days.filter(startsFrom).map((day) => ({
    day,
    driverDays: driverDays.filter(({ earliestStartAtDay }) => earliestStartAtDay === day),
  }));
}
