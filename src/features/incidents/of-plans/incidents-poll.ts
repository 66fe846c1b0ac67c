import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { poll } from '@data/polling/poll';
import { sortByDescending } from '@lib/lists/sort-by';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { INCIDENT_REPORT_INCLUDES, LISTED_INCIDENT_STATUSES } from '@records/incidents/report/report-query';

const POLL_MS = 10_000;

/** The incidents of some plans, newest first, kept current while they are shown. */
export class IncidentsPoll
  extends ViewState<{ jobProductionPlanIds: readonly string[] }>
  implements Loadable<ReportIncident[]>
{
  @tracked accessor errors: readonly ErrorObject[] = [];

  /** The store also holds incidents that were abandoned since, and those the server no longer sends. */
  @tracked private accessor loaded: readonly ReportIncident[] | undefined;

  private readonly pollTask = task(this, { policy: 'restartable', captureErrors: true }, function* (): Flow {
    if (this.props.jobProductionPlanIds.length === 0) return;

    yield* poll(this, { every: POLL_MS, isGated: false, startsAtOnce: true }, () => this.fetchIncidents());
  });

  override setUp(): void {
    this.watch(() => this.props.jobProductionPlanIds.join(), this.retry);
  }

  get value(): ReportIncident[] | undefined {
    const { jobProductionPlanIds: ids } = this.props;
    if (ids.length === 0) return [];

    const listed = this.loaded?.filter(
      ({ jobProductionPlanId, status }) =>
        ids.includes(jobProductionPlanId ?? '') && LISTED_INCIDENT_STATUSES.includes(status ?? ''),
    );

    return listed && sortByDescending(listed, ({ startAt }) => startAt?.getTime());
  }

  get isLoading(): boolean {
    return !this.value && this.errors.length === 0;
  }

  /** Asks at once, as after an incident was added. */
  readonly retry = (): void => this.pollTask.start();

  private *fetchIncidents(): Flow {
    try {
      this.loaded = yield* this.use(QueryAll).perform('incident.report.incident', {
        filter: {
          status: LISTED_INCIDENT_STATUSES,
          has_parent: false,
          'job-production-plan': this.props.jobProductionPlanIds,
        },
        include: INCIDENT_REPORT_INCLUDES,
        sort: '-start-at',
      });
      this.errors = [];
    } catch (failure) {
      this.errors = errorObjectsOf(failure);
      throw failure;
    }
  }
}
