import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { offeredLineups } from '@features/plans/lineups/offered-lineups';
import type { ShiftFormPlan } from './records/shift-form';

const PLAN_QUERY = {
  include: [
    'customer',
    'default-trucker',
    'zombie-job',
    'lineup-job-production-plans.lineup',
    'job-site',
    'start-site',
    'job-production-plan-material-sites.material-site',
    'job-production-plan-trailer-classifications.trailer-classification',
    'job-production-plan-display-unit-of-measures.unit-of-measure',
    'job-production-plan-segments.production-measurement',
    'project',
  ],
  meta: {
    job_production_plan_trailer_classification: 'trailer_classification_equivalents',
    job_production_plan: '-default,default_lbs_per_cubic_ft',
  },
};

const SHIFT_INCLUDES = [
  'trailer-classification',
  'start-site',
  'lineup-job-schedule-shift',
  'file-attachments',
  'project-labor-classification.labor-classification',
  'accepted-broker-tender-job-schedule-shift',
];

export interface ShiftFormData {
  plan: ShiftFormPlan;
  /** The shift to edit, or to copy from. */
  shift: RecordOf<'job-schedule-shift'> | undefined;
  /** Those that the plan fits, while it is on none. */
  lineups: readonly RecordOf<'lineup'>[];
  projectLaborClassifications: readonly RecordOf<'project-labor-classification'>[];
}

/** Always asks the server, since the plan's sites, trailers and lineup are edited right beside the form. */
export function* loadShiftForm(
  owner: Pick<Owner, 'use'>,
  planId: string,
  shiftId?: string,
): Flow<ShiftFormData> {
  const store = owner.use(Store);

  const [plan, shift] = yield* all([
    store.find('job-production-plan.shift-form.job-production-plan', planId, { ...PLAN_QUERY, reload: true }),
    shiftId
      ? store.find('job-schedule-shift', shiftId, { include: SHIFT_INCLUDES, reload: true })
      : undefined,
  ]);

  const projectLaborClassifications = plan.projectId
    ? yield* owner.use(QueryAll).perform('project-labor-classification', {
        filter: { project: plan.projectId },
        include: 'labor-classification,project',
      })
    : [];

  const lineups = plan.lineupId || plan.isTemplate ? [] : yield* offeredLineups(plan);

  return { plan, shift, lineups, projectLaborClassifications };
}
