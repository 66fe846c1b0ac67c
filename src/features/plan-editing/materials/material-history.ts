import type { Flow } from '@core/tasks/run';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { canWork } from '@lib/hauling/who-can-work';
import { uniqBy } from '@lib/lists/uniq';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { expectedStartAt } from '@records/plans/plan-start';
import type { PlanMaterial } from './plan-material';

const MATERIALS = 'job-production-plan-material-types';
const QUALITY_CONTROL = `${MATERIALS}.job-production-plan-material-type-quality-control-requirements`;

const INCLUDE = [
  MATERIALS,
  `${MATERIALS}.material-type`,
  `${MATERIALS}.unit-of-measure`,
  `${MATERIALS}.material-site`,
  QUALITY_CONTROL,
  `${QUALITY_CONTROL}.quality-control-classification`,
  'job-production-plan-material-sites',
];

/** The materials of the latest plans of the same job. */
export function* fetchMaterialHistory(plan: Plan): Flow<PlanMaterial[]> {
  const { jobNumber, jobName } = plan;
  if (!jobNumber || !jobName) return [];

  const plans = yield* plan.use(Store).query('job-production-plan', {
    sort: '-start-on,-start-time,id',
    filter: {
      jobNumber,
      jobName,
      jobSite: plan.jobSiteId,
      'start-on-max': plan.startOn,
      customer: plan.customerId,
    },
    include: INCLUDE,
    page: { limit: 3 },
  });

  return plans.filter((other) => other !== plan).flatMap((other) => other.jobProductionPlanMaterialTypes);
}

/**
 * Returns the earlier materials that the plan can use, each once. This leaves out those that the plan has already, that were
 * archived or are unavailable when the plan starts, or whose site has closed.
 */
export function reusableMaterials(
  plan: Plan,
  history: readonly PlanMaterial[],
  own: readonly PlanMaterial[],
): PlanMaterial[] {
  const keyOf = ({ materialTypeId, materialSiteId }: PlanMaterial) =>
    `${materialTypeId ?? ''}|${materialSiteId ?? ''}`;
  const taken = new Set(own.map(keyOf));
  const options = plan.use(MaterialTypeOptions);

  return uniqBy(history, keyOf).filter(
    (material) =>
      !taken.has(keyOf(material)) &&
      canWork(material.materialSite ?? {}) &&
      !material.materialType?.isArchived &&
      !options.isUnavailableAt(material.materialTypeId, expectedStartAt(plan)),
  );
}
