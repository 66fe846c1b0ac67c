import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { CAN_DELETE_META } from '@features/plans/editor/plan-parts';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { SUMMARY_PLAN } from '@features/plans/summary/summary-query';
import type { PlanMaterialSite } from './plan-material';

/** Saves a plan's link to a site. This may change where the plan and its crew start, so the light copies are reloaded. */
export function* savePlanSite(
  site: PlanMaterialSite,
  values?: Partial<PlanMaterialSite>,
): Flow<PlanMaterialSite> {
  yield* saveValues(site, values, { include: 'material-site', meta: CAN_DELETE_META });

  const plan = site.jobProductionPlan;
  const summaries = site.use(JobProductionPlanSummaryService);

  if (plan && site.use(Store).peek(SUMMARY_PLAN, plan.id))
    summaries.fetchJobProductionPlanSummaryTask.start(plan.id);
  if (plan?.isManagingCrewRequirements)
    summaries.fetchJobProductionPlanReadOnlyCrewRequirementsTask.start(plan.id);

  return site;
}
