import { ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { offeredLineups } from '@features/plans/lineups/offered-lineups';
import type { ShiftFormPlan } from './records/shift-form';

const PLAN_QUERY = {
  include: [
    'customer',
    'default-trucker',
    'zombie-job',
    'lineup-job-production-plans',
    'job-site',
    'start-site',
    'material-sites',
    'job-production-plan-trailer-classifications',
    'job-production-plan-trailer-classifications.trailer-classification',
    'job-production-plan-display-unit-of-measures',
    'job-production-plan-display-unit-of-measures.unit-of-measure',
    'job-production-plan-segments',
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
  'project-labor-classification',
  'project-labor-classification.project',
  'project-labor-classification.labor-classification',
];

export interface ShiftFormData {
  plan: ShiftFormPlan;
  /** The shift to edit, or to copy from. */
  shift: RecordOf<'job-schedule-shift'> | undefined;
  /** The lineups that the plan fits, if it is on none yet. */
  lineups: readonly RecordOf<'lineup'>[];
  projectLaborClassifications: readonly RecordOf<'project-labor-classification'>[];
}

/** Always loads from the server, because the user edits the plan's sites, trailers and lineup right beside the form. */
export function* loadShiftForm(
  owner: Pick<Owner, 'use'>,
  planId: string,
  shiftId?: string,
): Flow<ShiftFormData> {
  const queryAll = owner.use(QueryAll);

  const [[plan], [shift] = []] = yield* all([
    queryAll.perform('job-production-plan.shift-form.job-production-plan', {
      ...PLAN_QUERY,
      filter: { id: planId },
    }),
    shiftId
      ? queryAll.perform('job-schedule-shift', { filter: { id: shiftId }, include: SHIFT_INCLUDES })
      : undefined,
  ]);
  if (!plan || (shiftId && !shift)) {
    throw new ServerError([{ status: '404', detail: `The ${plan ? 'shift' : 'plan'} could not be found.` }]);
  }

  // The form reads its first values from these records, so they must be loaded before it opens.
  yield* all([
    shift?.load('acceptedBrokerTenderJobScheduleShift'),
    ...plan.jobProductionPlanSegments.map((segment) => segment.load('productionMeasurement')),
  ]);

  const projectLaborClassifications = plan.projectId
    ? yield* queryAll.perform('project-labor-classification', {
        filter: { project: plan.projectId },
        include: 'labor-classification,project',
      })
    : [];

  const lineups = plan.lineupId || plan.isTemplateOnly ? [] : yield* offeredLineups(plan);

  return { plan, shift, lineups, projectLaborClassifications };
}
