import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import type { PlanMaterial } from '../plan-material';

export interface QcRequirement {
  /** The id of the quality-control classification. */
  id: string;
  note: string;
}

export function qcRequirementsOf(material: PlanMaterial | undefined): QcRequirement[] {
  return (material?.jobProductionPlanMaterialTypeQualityControlRequirements ?? []).flatMap(
    ({ qualityControlClassificationId: id, note }) => (id ? { id, note: note ?? '' } : []),
  );
}

/** Saves what the user has changed in the list. Requirements that a colleague has added or changed meanwhile stay so. */
export function* saveQcRequirements(
  material: PlanMaterial,
  wanted: readonly QcRequirement[],
  initial: readonly QcRequirement[],
): Flow {
  const saved = yield* material.reloadRelationship(
    'jobProductionPlanMaterialTypeQualityControlRequirements',
    { include: 'quality-control-classification' },
  );

  for (const { id, note } of wanted) {
    if (initial.some((each) => each.id === id && each.note === note)) continue;

    const requirement =
      saved.find((each) => each.qualityControlClassificationId === id) ??
      material.use(Store).create('job-production-plan-material-type-quality-control-requirement', {
        jobProductionPlanMaterialType: material,
        qualityControlClassificationId: id,
      });
    yield* saveValues(requirement, { note: note || null });
  }

  const isListed = (list: readonly QcRequirement[], id: Maybe<string>) => list.some((each) => each.id === id);
  for (const requirement of saved) {
    const id = requirement.qualityControlClassificationId;
    if (isListed(initial, id) && !isListed(wanted, id)) yield* requirement.destroyRecord();
  }
}
