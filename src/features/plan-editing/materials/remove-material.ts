import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { sendTrucks } from '@features/plan-editing/locations/change-job-site';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { loadShiftsOfPlan } from '@features/plans/summary/shifts-of-plan';
import { without } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { PlanMaterial, PlanMaterialSite } from './plan-material';
import { savePlanSite } from './save-plan-site';

type Site = Plan['startSite'];

/** Returns whether the material is gone. */
export function* removeMaterial(plan: Plan, material: PlanMaterial, next?: Site): Flow<boolean> {
  const { relatedJobProductionPlanMaterialSite: site, materialTypeId } = material;

  if (!(yield* tryDelete(material, { failureType: 'warning' }))) return false;

  if (site) yield* releaseSite(plan, site, materialTypeId, next);
  return true;
}

/** After a material has left a site, perhaps for another: the site goes too, unless another material still uses it. */
export function* releaseSite(
  plan: Plan,
  site: PlanMaterialSite,
  materialTypeId: Maybe<string>,
  next?: Site,
): Flow {
  const materials = plan.use(PlanParts).materials(plan.id);
  const comesFromSite = ({ materialSiteId }: PlanMaterial) => materialSiteId === site.materialSiteId;
  const known = (yield* materials.load()).filter(comesFromSite);
  // The trucks leave with the last one, and a colleague may have added another.
  const remaining =
    known.length > 0 ? known : (yield* orIfFailed(materials.reload(), [])).filter(comesFromSite);

  if (remaining.length === 0) {
    const [other] = yield* materials.load();
    yield* removeSite(plan, site, next ?? other?.materialSite);
  } else if (materialTypeId && !remaining.some((material) => material.materialTypeId === materialTypeId)) {
    const userTicketMakerMaterialTypeIds = without(site.userTicketMakerMaterialTypeIds, materialTypeId);
    yield* savePlanSite(site, { userTicketMakerMaterialTypeIds });
  }
}

/**
 * Takes a site off the plan. The trucks that start there go to the site that replaces it. If none does, they keep this one,
 * because the next material often comes from the same plant.
 */
export function* removeSite(plan: Plan, site: PlanMaterialSite, next?: Site): Flow {
  yield* stopStartingAt(plan, site.materialSiteId, next);
  if (!next) yield* tellOfTrucksAt(plan, site);
  yield* tryDelete(site, { failureType: 'warning' });
}

/** The next material may come from another plant after all. */
function* tellOfTrucksAt(plan: Plan, { materialSiteId, materialSiteName }: PlanMaterialSite): Flow {
  const loading = loadShiftsOfPlan(plan.app, 'job-schedule-shift', plan.id, { include: 'start-site' });
  const { length } = (yield* orIfFailed(loading, [])).filter(
    ({ cancelledAt, startSiteId, startSiteModelName }) =>
      !cancelledAt && startSiteModelName === 'material-site' && startSiteId === materialSiteId,
  );

  if (length > 0)
    plan
      .use(FlashMessages)
      .warning(`Still starting at ${materialSiteName ?? 'the former plant'}: ${countOf(length, 'shift')}.`);
}

/** Returns whether none is left. */
export function* removeAllMaterials(plan: Plan): Flow<boolean> {
  const materials = yield* plan.use(PlanParts).materials(plan.id).load();
  const [startSite, jobSite] = [yield* plan.load('startSite'), yield* plan.load('jobSite')];
  // The trucks follow as each site goes: one whose material cannot be deleted keeps them.
  if (startSite?.isA('material-site') && materials.some((each) => each.materialSiteId === startSite.id))
    yield* saveValues(plan, { startSite: jobSite });

  let isAllRemoved = true;
  for (const material of materials)
    if (!(yield* removeMaterial(plan, material, jobSite))) isAllRemoved = false;

  return isAllRemoved;
}

function* stopStartingAt(plan: Plan, materialSiteId: Maybe<string>, next?: Site): Flow {
  if (!materialSiteId) return;

  const startSite = yield* plan.load('startSite');
  const isPlansOwn = startSite?.isA('material-site') && startSite.id === materialSiteId;
  const otherSite = isPlansOwn ? null : startSite;
  const newSite =
    next?.isA('material-site') && next.canBeStartSite ? next : (otherSite ?? (yield* plan.load('jobSite')));

  if (isPlansOwn) yield* saveValues(plan, { startSite: newSite });
  // Single trucks may begin elsewhere than their plan.
  if (next && newSite) yield* sendTrucks(plan, { id: materialSiteId, modelName: 'material-site' }, newSite);
}
