import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { uniq } from '@lib/lists/uniq';
import { type DayGap, gapsOf } from './gaps-of-day';

type DriverDay = RecordOf<'trucker-shift-set'>;

const SETTLE_MS = 300;

const DAY_QUERY = {
  include: [
    'driver',
    'tender-job-schedule-shifts.time-cards.service-type-unit-of-measure-quantities.service-type-unit-of-measure.unit-of-measure',
  ],
  meta: { trucker_shift_set: 'shortfall_calculation_details' },
};

/** The driver days of these shifts whose cards lack something. What cannot be read is left out. */
export class DayGaps extends ViewState<{ shiftIds: readonly string[] }> {
  /** By shift. Each is asked for once, however many more are ticked. */
  @tracked private accessor days: ReadonlyMap<string, DriverDay | undefined> = new Map();

  override setUp(): void {
    this.watch(
      () => this.props.shiftIds,
      () => this.loadTask.start(),
    );
  }

  daysWith(gap: DayGap): DriverDay[] {
    const days = uniq(this.props.shiftIds.map((id) => this.days.get(id)));

    return days.filter((day) => day !== undefined).filter((day) => gapsOf(day).includes(gap));
  }

  private readonly loadTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* sleep(SETTLE_MS);
    const wanted = this.props.shiftIds.filter((id) => !this.days.has(id));
    if (wanted.length === 0) return;

    const filter = { shifts: wanted.join(',') };
    const days = yield* orIfFailed(
      this.use(QueryAll).perform('trucker-shift-set', { ...DAY_QUERY, filter }),
      [],
    );
    const dayOf = (id: string) =>
      days.find((day) => day.tenderJobScheduleShifts.some((shift) => shift.id === id));

    this.days = new Map([...this.days, ...wanted.map((id) => [id, dayOf(id)] as const)]);
  });
}
