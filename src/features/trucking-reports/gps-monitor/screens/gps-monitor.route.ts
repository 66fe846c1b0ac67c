import { errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all, allSettled, settled } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { DayRange } from '@lib/dates/day-ranges';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { loadSummary } from '@records/summaries/load-summary';
import type { SummaryRow } from '@records/summaries/summary-table';
import { rangeOptions, periodsOf } from '../periods';
import { countedRows } from '../tracked-share';

const BY_BRANCH = ['broker', 'expects_time_cards'];
const BY_DAY = ['broker', 'date', 'expects_time_cards'];

interface AddedRange {
  days: DayRange;
  rows: readonly SummaryRow[];
}

export class GpsMonitorRoute extends Route {
  /** The periods that the user has added. The same period may be there twice. */
  @tracked accessor additionalSummaries: readonly AddedRange[] = [];

  override modelTask = modelTask(this, function* () {
    const queryAll = this.use(QueryAll);
    const periods = periodsOf(this.today);
    const measure = (days: DayRange, groupBy: string[]) => spawn(this, () => this.measure(days, groupBy));
    const further = allSettled([
      measure(periods.month, BY_DAY),
      measure(periods.previousMonth, BY_BRANCH),
      measure(periods.week, BY_BRANCH),
      measure(periods.previousWeek, BY_BRANCH),
    ]);

    // Only the first request is needed, because it has the branches and the days. If one of the others fails, only its figures
    // are missing.
    const [weekByDay, outcomes, branches, releases] = yield* all([
      measure(periods.week, BY_DAY),
      further,
      // Only for the colours of the lines.
      spawn(this, () => orIfFailed(queryAll.perform('broker', { page: { limit: 20 } }), [])),
      settled(
        queryAll.perform('native-app-release', {
          sort: '-updated-at',
          page: { limit: 5 },
          loadSinglePage: true,
        }),
      ),
    ]);

    const [monthByDay, previousMonth, week, previousWeek] = outcomes.map((outcome) =>
      outcome.state === 'succeeded' ? outcome.value : undefined,
    );
    const errors = [...outcomes, releases].flatMap((outcome) =>
      outcome.state === 'failed' ? errorObjectsOf(outcome.error) : [],
    );

    const figures = { weekByDay, monthByDay, previousMonth, week, previousWeek };
    return { ...figures, branches, releases: releases.state === 'succeeded' && releases.value, errors };
  });

  readonly loadSelectedRangeData = task(this, function* (value: string): Flow {
    const days = rangeOptions(this.today).find((option) => option.value === value)?.days;
    if (!days) return;

    const rows = yield* this.measure(days, BY_BRANCH);
    this.additionalSummaries = [...this.additionalSummaries, { days, rows }];
  });

  override deactivate(): void {
    this.additionalSummaries = [];
  }

  get today(): string {
    return this.use(DateTimeFormatter).readersToday();
  }

  private *measure({ startOn, endOn }: DayRange, groupBy: string[]): Flow<readonly SummaryRow[]> {
    const filters = { managed: true };
    return countedRows(yield* loadSummary(this, 'shift-summary', { startOn, endOn, groupBy, filters }));
  }
}
