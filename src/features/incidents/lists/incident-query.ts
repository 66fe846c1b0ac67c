import type { RouteMember } from '@core/router/route-member';
import { useService } from '@core/services/use-service';
import type { Run } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import type { Store } from '@data/store/store';
import { addDays, addToDay, type Day } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { INCIDENT_REPORT_INCLUDES, LISTED_INCIDENT_STATUSES } from '@records/incidents/report/report-query';
import { MATERIAL_SUPPLIER, organizationAround } from '@session/navigation/perspectives';
import type { DateRangeOption } from '@ui/dates/day-range';

const INCLUDES = [
  ...INCIDENT_REPORT_INCLUDES,
  'customer',
  'assignee',
  'created-by',
  'incident-tags',
  'job-production-plan.developer',
  'tender-job-schedule-shift.seller-operations-contact',
];

/** The server's filter for the organization whose incidents a list shows, such as `{ customer: '1' }`. */
export type IncidentScope = Readonly<Record<string, string>>;

export function incidentScopeOf(route: RouteMember): IncidentScope {
  if (route.routeName.startsWith(MATERIAL_SUPPLIER))
    return { subject: `MaterialSite|${route.param('material_site_id')}` };

  const { type, id } = organizationAround(route, 'customer', 'trucker');
  return { [type]: id };
}

/** Returns the query for a list of incidents. It leaves out abandoned ones, and those that were split from another. */
export function incidentsQuery(filter: object) {
  return {
    filter: { status: LISTED_INCIDENT_STATUSES, has_parent: false, ...filter },
    include: INCLUDES,
    meta: { incident: 'is_current_user_notifiable' },
  } satisfies Query;
}

/** Reloads one incident of a list. Its action items may have changed its status and who is told about it. */
export function reloadListedIncident(store: Store, id: string): Run<ReportIncident> {
  return store.find('incident.report.incident', id, {
    reload: true,
    include: INCLUDES,
    meta: { incident: 'is_current_user_notifiable,matching_subscriptions' },
  });
}

/** Loads all incidents that started in a period. `onProgress` receives those that have arrived so far. */
export function useIncidents(
  { startOn, endOn }: DayRange,
  filter: object,
  onProgress?: (incidents: readonly ReportIncident[]) => void,
) {
  const queryAll = useService(QueryAll);

  return useComputedTask({ 'start-on-min': startOn, 'start-on-max': endOn, ...filter }, function* (key) {
    let arrived: readonly ReportIncident[] = [];
    onProgress?.(arrived);

    return yield* queryAll.perform('incident.report.incident', {
      ...incidentsQuery(key),
      onPageLoad(page) {
        arrived = [...new Set([...arrived, ...page])];
        onProgress?.(arrived);
      },
    });
  });
}

/** Returns the periods to choose from. "Last 3 Months" means this month and the two before. */
export function incidentPeriods(today: Day): DateRangeOption[] {
  const since = (label: string, startOn: Day) => ({ label, startOn, endOn: today });
  const yesterday = addDays(today, -1);

  return [
    since('Today', today),
    { label: 'Yesterday', startOn: yesterday, endOn: yesterday },
    since('Last 7 Days', addDays(today, -6)),
    since('Last 31 Days', addDays(today, -30)),
    since('Last 3 Months', addToDay(today, { months: -2 })),
    since('Last 6 Months', addToDay(today, { months: -5 })),
    since('Last Year', addToDay(today, { months: -11 })),
  ];
}
