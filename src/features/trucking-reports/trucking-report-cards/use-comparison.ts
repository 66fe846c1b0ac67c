import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import type { DayRange } from '@lib/dates/day-ranges';
import { Comparison } from '@records/report-cards/comparison';
import { SUBJECTS } from '@records/report-cards/subjects';
import { loadSummary } from '@records/summaries/load-summary';

export interface Graded extends DayRange {
  /** The subjects of the report cards, from the first column to the last: `['driver', 'trucker']`. */
  level: readonly string[];
  filters: Readonly<Record<string, unknown>>;
}

/** The report cards of the trucking in a period, again whenever the request changes. */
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
