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

  // A segment without a site goes on taking the material from wherever else the plan has it.
  const isElsewhere = materials.some(
    (each) => each !== material && each.materialTypeId === former.materialTypeId,
  );
  yield* plan.load('jobProductionPlanSegments');
  const segments = segmentsOf(plan, former).filter((segment) => segment.materialSiteId || !isElsewhere);

  // A route that was picked leads to the former site.
  const route = materialSiteId !== former.materialSiteId && { selectedGoogleRoute: null };
  yield* trySave(segments, { materialTypeId, materialSiteId, ...route }, { sendsAll: true });
}
