import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { PlanParts } from '@features/plan-editing/editor/plan-parts';
import { without } from '@lib/lists/membership';
import type { Maybe } from '@lib/values/presence';
import type { PlanMaterial, PlanMaterialSite } from './plan-material';
import { savePlanSite } from './save-plan-site';

/** Returns whether the material is gone. */
export function* removeMaterial(plan: Plan, material: PlanMaterial): Flow<boolean> {
  const { relatedJobProductionPlanMaterialSite: site, materialTypeId } = material;

  if (!(yield* tryDelete(material, { failureType: 'warning' }))) return false;

  if (site) yield* releaseSite(plan, site, materialTypeId);
  return true;
}

/** After a material has left a site: the site goes too, unless another material still uses it. */
export function* releaseSite(plan: Plan, site: PlanMaterialSite, materialTypeId: Maybe<string>): Flow {
  const materials = yield* plan.use(PlanParts).materials(plan.id).load();
  const remaining = materials.filter(({ materialSiteId }) => materialSiteId === site.materialSiteId);

  if (remaining.length === 0) {
    yield* removeSite(plan, site);
  } else if (materialTypeId && !remaining.some((material) => material.materialTypeId === materialTypeId)) {
    const userTicketMakerMaterialTypeIds = without(site.userTicketMakerMaterialTypeIds, materialTypeId);
    yield* savePlanSite(site, { userTicketMakerMaterialTypeIds });
  }
}

/** Takes a site off the plan. Trucks that started there go back to starting at the job site. */
export function* removeSite(plan: Plan, site: PlanMaterialSite): Flow {
  yield* stopStartingAt(plan, [site.materialSiteId]);
  yield* tryDelete(site, { failureType: 'warning' });
}

/** Returns whether none is left. */
export function* removeAllMaterials(plan: Plan): Flow<boolean> {
  const materials = yield* plan.use(PlanParts).materials(plan.id).load();
  yield* stopStartingAt(
    plan,
    materials.map(({ materialSiteId }) => materialSiteId),
  );

  let isAllRemoved = true;
  for (const material of materials) if (!(yield* removeMaterial(plan, material))) isAllRemoved = false;

  return isAllRemoved;
}

function* stopStartingAt(plan: Plan, materialSiteIds: readonly Maybe<string>[]): Flow {
  const startSite = yield* plan.load('startSite');
  if (!startSite?.isA('material-site') || !materialSiteIds.includes(startSite.id)) return;

  yield* saveValues(plan, { startSite: yield* plan.load('jobSite') });
}
