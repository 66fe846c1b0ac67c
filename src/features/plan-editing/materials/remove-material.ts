import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { changeStartSite, sendTrucks } from '@features/plan-editing/locations/change-job-site';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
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

/** After a material has left a site, perhaps for another: the site goes too, unless another material still uses it. */
export function* releaseSite(
  plan: Plan,
  site: PlanMaterialSite,
  materialTypeId: Maybe<string>,
  next?: PlanMaterial['materialSite'],
): Flow {
  const materials = plan.use(PlanParts).materials(plan.id);
  const comesFromSite = ({ materialSiteId }: PlanMaterial) => materialSiteId === site.materialSiteId;
  const known = (yield* materials.load()).filter(comesFromSite);
  // The trucks leave with the last one, and a colleague may have added another.
  const remaining =
    known.length > 0 ? known : (yield* orIfFailed(materials.reload(), [])).filter(comesFromSite);

  if (remaining.length === 0) {
    yield* removeSite(plan, site, next);
  } else if (materialTypeId && !remaining.some((material) => material.materialTypeId === materialTypeId)) {
    const userTicketMakerMaterialTypeIds = without(site.userTicketMakerMaterialTypeIds, materialTypeId);
    yield* savePlanSite(site, { userTicketMakerMaterialTypeIds });
  }
}

/** Takes a site off the plan. Trucks that started there start at the one that replaces it, or else at the job site. */
export function* removeSite(plan: Plan, site: PlanMaterialSite, next?: PlanMaterial['materialSite']): Flow {
  yield* stopStartingAt(plan, site.materialSiteId, next);
  yield* tryDelete(site, { failureType: 'warning' });
}

/** Returns whether none is left. */
export function* removeAllMaterials(plan: Plan): Flow<boolean> {
  const materials = yield* plan.use(PlanParts).materials(plan.id).load();
  const startSite = yield* plan.load('startSite');
  // The trucks follow as each site goes: one whose material cannot be deleted keeps them.
  if (startSite?.isA('material-site') && materials.some((each) => each.materialSiteId === startSite.id))
    yield* saveValues(plan, { startSite: yield* plan.load('jobSite') });

  let isAllRemoved = true;
  for (const material of materials) if (!(yield* removeMaterial(plan, material))) isAllRemoved = false;

  return isAllRemoved;
}

function* stopStartingAt(
  plan: Plan,
  materialSiteId: Maybe<string>,
  next?: PlanMaterial['materialSite'],
): Flow {
  if (!materialSiteId) return;

  const startSite = yield* plan.load('startSite');
  const isPlansOwn = startSite?.isA('material-site') && startSite.id === materialSiteId;
  const otherSite = isPlansOwn ? null : startSite;
  const newSite = next?.canBeStartSite ? next : (otherSite ?? (yield* plan.load('jobSite')));

  if (isPlansOwn) yield* changeStartSite(plan, newSite);
  // Single trucks may begin elsewhere than their plan.
  else if (newSite) yield* sendTrucks(plan, { id: materialSiteId, modelName: 'material-site' }, newSite);
}
