import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { addDays, dayOf } from '@lib/dates/day';
import { Comparison } from '@records/report-cards/comparison';
import { SUBJECTS } from '@records/report-cards/subjects';
import { loadSummary } from '@records/summaries/load-summary';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

export const TRUCKER_REPORT_DAYS = 30;

/** Grades the branch's truckers on the days before a lineup. */
export function* buildTruckerReportCards(owner: Owner, branchId: string, startAtMin: Date): Flow<Comparison> {
  const day = dayOf(startAtMin, owner.use(NavHierarchy).branchTimeZoneId);

  const summary = yield* loadSummary(owner, 'shift-summary', {
    startOn: addDays(day, -TRUCKER_REPORT_DAYS),
    endOn: addDays(day, -1),
    filters: { broker: branchId },
    groupBy: ['trucker'],
  });

  const comparison = new Comparison({ subject: 'Trucker', level: 'trucker', dimensions: SUBJECTS.TRUCKER });
  comparison.buildReportCards(summary);
  return comparison;
}
