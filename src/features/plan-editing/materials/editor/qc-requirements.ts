import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PlanMaterial } from '../plan-material';

export interface QcRequirement {
  /** Of the quality-control classification. */
  id: string;
  note: string;
}

export function qcRequirementsOf(material: PlanMaterial | undefined): QcRequirement[] {
  return (material?.jobProductionPlanMaterialTypeQualityControlRequirements ?? []).flatMap(
    ({ qualityControlClassificationId: id, note }) => (id ? { id, note: note ?? '' } : []),
  );
}

/** Makes the material's requirements those of the list, sending only what differs. */
export function* saveQcRequirements(material: PlanMaterial, wanted: readonly QcRequirement[]): Flow {
  const saved = yield* material.load('jobProductionPlanMaterialTypeQualityControlRequirements');

  for (const { id, note } of wanted) {
    const requirement =
      saved.find((each) => each.qualityControlClassificationId === id) ??
      material.use(Store).create('job-production-plan-material-type-quality-control-requirement', {
        jobProductionPlanMaterialType: material,
        qualityControlClassificationId: id,
      });

    if (requirement.isNew || (requirement.note ?? '') !== note)
      yield* saveValues(requirement, { note: note || null });
  }

  const dropped = saved.filter(
    (each) => !wanted.some(({ id }) => id === each.qualityControlClassificationId),
  );
  for (const requirement of dropped) yield* requirement.destroyRecord();
}
