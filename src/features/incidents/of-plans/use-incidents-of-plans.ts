import { useService } from '@core/services/use-service';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { sortByDescending } from '@lib/lists/sort-by';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { INCIDENT_REPORT_INCLUDES, LISTED_INCIDENT_STATUSES } from '@records/incidents/report/report-query';

/** Loads the incidents of some plans, the newest first, and refreshes them while they show, even on a wall screen. */
export function useIncidentsOfPlans(planIds: readonly string[]): Loadable<ReportIncident[]> {
  const queryAll = useService(QueryAll);

  const load = useComputedTask(planIds, function* (ids) {
    if (ids.length === 0) return [];

    return yield* queryAll.perform('incident.report.incident', {
      filter: { status: LISTED_INCIDENT_STATUSES, has_parent: false, 'job-production-plan': ids },
      include: INCIDENT_REPORT_INCLUDES,
      sort: '-start-at',
    });
  });
  useRefreshWhileShown(load, { every: 10_000, isGated: false });

  // Drops incidents at once if they were abandoned, or if their plan is not shown any more.
  const listed = (incidents: readonly ReportIncident[]) =>
    sortByDescending(
      incidents.filter(
        ({ jobProductionPlanId, status }) =>
          planIds.includes(jobProductionPlanId ?? '') && LISTED_INCIDENT_STATUSES.includes(status ?? ''),
      ),
      ({ startAt }) => startAt?.getTime(),
    );

  // If the loaded incidents belong to other plans only, the list is not empty but still loading.
  return mapLoadable(listed(load.value ?? []).length > 0 ? load : load.current, listed);
}
