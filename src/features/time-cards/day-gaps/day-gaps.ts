import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { chunk } from '@lib/lists/chunk';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { STUOM_INCLUDES } from '@records/units/service-type-unit-of-measure';
import { type DayGap, gapsOf } from './gaps-of-day';

type DriverDay = RecordOf<'trucker-shift-set'>;

const SETTLE_MS = 300;

/** Loads a month's cards in several requests, and shows each result at once. One request would take long. */
const SHIFTS_AT_ONCE = 50;

const LINES = 'tender-job-schedule-shifts.time-cards.service-type-unit-of-measure-quantities';

const DAY_QUERY = {
  include: ['driver', { [LINES]: STUOM_INCLUDES }],
  meta: { trucker_shift_set: 'shortfall_calculation_details' },
};

/** Finds problems in the driver days of these shifts. Days that cannot be loaded are left out. */
export class DayGaps extends ViewState<{ shiftIds: readonly string[] }> {
  /** The driver day of each shift, by shift id. Each is loaded only once. */
  @tracked private accessor days: ReadonlyMap<string, DriverDay | undefined> = new Map();

  override setUp(): void {
    this.watch(
      () => this.props.shiftIds,
      () => this.loadTask.start(),
    );
  }

  daysWith(gap: DayGap): DriverDay[] {
    return [...this.gapsByDay].filter(([, gaps]) => gaps.includes(gap)).map(([day]) => day);
  }

  @cached private get gapsByDay(): Map<DriverDay, DayGap[]> {
    const days = compact(uniq(this.props.shiftIds.map((id) => this.days.get(id))));
    // A driver who works for two truckers has a day at each, and one who changes jobs after midnight has one on each date. The
    // cards of both can hold the same hours.
    const driverOf = ({ id, driver }: DriverDay) => driver?.id ?? `day ${id}`;
    const byDriver = groupToMap(days, driverOf);

    return new Map(days.map((day) => [day, gapsOf(day, byDriver.get(driverOf(day)))]));
  }

  /** If this fails, it runs again when the user ticks another card. */
  private readonly loadTask = task(this, { policy: 'restartable', captureErrors: true }, function* (): Flow {
    yield* sleep(SETTLE_MS);
    const wanted = this.props.shiftIds.filter((id) => !this.days.has(id));

    for (const shiftIds of chunk(wanted, SHIFTS_AT_ONCE)) {
      const filter = { shifts: shiftIds.join(',') };
      const days = yield* this.use(QueryAll).perform('trucker-shift-set', { ...DAY_QUERY, filter });
      const dayOf = (id: string) =>
        days.find((day) => day.tenderJobScheduleShifts.some((shift) => shift.id === id));
      this.days = new Map([...this.days, ...shiftIds.map((id) => [id, dayOf(id)] as const)]);
    }
  });
}
