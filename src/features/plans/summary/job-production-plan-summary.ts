import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { Store } from '@data/store/store';
import { loadReadOnlyCrew } from '@features/plans/roster/read-only-crew';
import { loadShiftsOfPlan } from './shifts-of-plan';
import { SHIFTS_QUERY } from './shifts-query';
import { SUMMARY_PLAN, SUMMARY_QUERY } from './summary-query';

/** Reloads the light copies of one plan, in parts. After a change, call the task for the figures that depend on it. */
export class JobProductionPlanSummaryService extends Service {
  /** The filters with which the plan list has loaded its days, each as JSON. */
  @tracked accessor planListQueriedFilterCache: readonly string[] = [];

  fetchJobProductionPlanSummaryTask = task(this, (planId: string) =>
    this.use(Store).find(SUMMARY_PLAN, planId, { ...SUMMARY_QUERY, reload: true }),
  );

  fetchJobScheduleShiftsTask = task(this, function* (planId: string) {
    const type = 'job-production-plan.show.read-only-shifts.job-schedule-shift';

    return yield* loadShiftsOfPlan(this.app, type, planId, SHIFTS_QUERY);
  });

  fetchJobProductionPlanReadOnlyCrewRequirementsTask = task(this, function* (planId: string) {
    yield* loadReadOnlyCrew(this, planId);
  });

  fetchActivityFeed(planId: string) {
    return this.use(Store).find('job-production-plan.show.activity-feed.job-production-plan', planId, {
      reload: true,
      include: 'job-production-plan-broadcast-messages.created-by,incidents.assignee',
      meta: {
        job_production_plan: 'version_changes,default_job_production_plan_broadcast_message_recipients',
      },
    });
  }
}
