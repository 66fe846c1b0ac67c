import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import type { DayRange } from '@lib/dates/day-ranges';
import { Comparison } from '@records/report-cards/comparison';
import { SUBJECTS } from '@records/report-cards/subjects';
import { loadSummary } from '@records/summaries/load-summary';

export interface Graded extends DayRange {
  /** What each report card is about: `['driver', 'trucker']` gives one for each driver of a trucker. Each level has a column. */
  level: readonly string[];
  filters: Readonly<Record<string, unknown>>;
}

/** Loads the report cards for a period, and loads them again when the request changes. */
export function useComparison({ level, startOn, endOn, filters }: Graded) {
  const store = useService(Store);

  return useComputedTask([level, startOn, endOn, filters], function* () {
    const summary = yield* loadSummary(store, 'shift-summary', {
      startOn,
      endOn,
      groupBy: [...level],
      filters,
    });

    const comparison = new Comparison({
      subject: level[0] ?? '',
      level,
      dimensions: SUBJECTS.TRUCKER,
    });
    comparison.buildReportCards(summary);
    return comparison;
  });
}
