import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { PlanParts } from '@features/plan-editing/editor/plan-parts';
import { type MaterialOfSite, segmentsOf } from './plan-material';

/** After a material has become another, or comes from elsewhere: the plants would otherwise be asked for both. */
export function* moveSegments(plan: Plan, former: MaterialOfSite, material: MaterialOfSite): Flow {
  const { materialTypeId, materialSiteId } = material;
  const materials = yield* plan.use(PlanParts).materials(plan.id).load();
  const isStillPlanned = materials.some(
    (each) => each.materialTypeId === former.materialTypeId && each.materialSiteId === former.materialSiteId,
  );
  if (isStillPlanned) return;

  yield* plan.load('jobProductionPlanSegments');
  // A route that was picked leads to the former site.
  const route = materialSiteId !== former.materialSiteId && { selectedGoogleRoute: null };
  yield* trySave(segmentsOf(plan, former), { materialTypeId, materialSiteId, ...route }, { sendsAll: true });
}
