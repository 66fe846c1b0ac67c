import type { Flow } from '@core/tasks/run';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { Comparison } from '@records/report-cards/comparison';
import { SUBJECTS } from '@records/report-cards/subjects';
import { loadSummary } from '@records/summaries/load-summary';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { NamedDateRangeScreen } from './named-date-range-screen';

/** The state of every check-in page: a named range of days, and the grades of the shifts in it. */
export class CheckInsScreen extends NamedDateRangeScreen {
  override get organization() {
    const { trucker, customer, branch } = this.use(NavHierarchy);

    return trucker ?? customer ?? branch;
  }

  /** Loads a grade for each member of a level, such as each trucker. It counts the shifts of the organization in view. */
  *compareBy(level: string): Flow<Comparison> {
    return yield* this.compare(level, {
      startAtMax: this.latestStart,
      filters: monitoredFilter(this.params),
    });
  }

  protected *compare(
    level: string,
    request: { startAtMax?: Date; filters: Record<string, string> },
  ): Flow<Comparison> {
    const { startOn, endOn } = this;
    const summary = yield* loadSummary(this, 'shift-summary', {
      startOn,
      endOn,
      groupBy: [level],
      ...request,
    });

    const comparison = new Comparison({ subject: 'Check-In', level, dimensions: SUBJECTS.CHECK_IN });
    comparison.buildReportCards(summary);
    return comparison;
  }
}
