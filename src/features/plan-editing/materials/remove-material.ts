import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { sendTrucks, tellOfTrucksAt } from '@features/plan-editing/locations/change-job-site';
import type { Plan } from '@features/plans/editor/plan-editor';
import { CAN_DELETE_META, PlanParts } from '@features/plans/editor/plan-parts';
import { without } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import type { PlanMaterial, PlanMaterialSite } from './plan-material';
import { savePlanSite } from './save-plan-site';

type Site = Plan['startSite'];

interface ReleaseOptions {
  /** Where the trucks start if the site leaves the plan. */
  replacement?: Site;
  /** If true, the site stays on the plan, although no material uses it. */
  keepsSite?: boolean;
}

/**
 * Deletes a material, and takes its site off the plan if no other material uses it. Returns true if the material was deleted.
 */
export function* removeMaterial(plan: Plan, material: PlanMaterial, options?: ReleaseOptions): Flow<boolean> {
  const { relatedJobProductionPlanMaterialSite: site, materialTypeId } = material;

  if (!(yield* tryDelete(material, { failureType: 'warning' }))) return false;

  if (site) yield* releaseSite(plan, site, materialTypeId, options);
  return true;
}

/**
 * Call after a material has left a site. The site leaves the plan, too, unless another material still uses it. `heirTypeId` is the
 * material whose tickets are entered by the same people from now on.
 */
export function* releaseSite(
  plan: Plan,
  site: PlanMaterialSite,
  materialTypeId: Maybe<string>,
  { replacement, keepsSite, heirTypeId }: ReleaseOptions & { heirTypeId?: Maybe<string> } = {},
): Flow {
  const materials = plan.use(PlanParts).materials(plan.id);
  const comesFromSite = ({ materialSiteId }: PlanMaterial) => materialSiteId === site.materialSiteId;
  const known = (yield* materials.load()).filter(comesFromSite);
  // If no material seems to be left, this loads the list again, because a colleague may have added one.
  const remaining =
    known.length > 0 ? known : (yield* orIfFailed(materials.reload(), [])).filter(comesFromSite);

  if (remaining.length === 0) {
    // Without a material, the site can be removed later. So this loads again whether the server allows it.
    if (keepsSite) yield* orIfFailed(site.reload({ meta: CAN_DELETE_META }), site);
    else yield* removeSite(plan, site, replacement);
  } else if (materialTypeId && !remaining.some((material) => material.materialTypeId === materialTypeId)) {
    const listed = site.userTicketMakerMaterialTypeIds;
    const heirs = heirTypeId && listed.includes(materialTypeId) ? [heirTypeId] : [];
    const userTicketMakerMaterialTypeIds = uniq([...without(listed, materialTypeId), ...heirs]);
    yield* savePlanSite(site, { userTicketMakerMaterialTypeIds });
  }
}

/**
 * Takes a site off the plan. The trucks that start there go to the site that replaces it. If none does, they keep this one,
 * because the next material often comes from the same plant.
 */
export function* removeSite(plan: Plan, site: PlanMaterialSite, replacement?: Site): Flow {
  const [first] = yield* plan.load('jobProductionPlanMaterialSites');

  yield* stopStartingAt(plan, site, replacement);
  yield* tryDelete(site, { failureType: 'warning' });
  // The plan's driving minutes are those to its first plant.
  if (site === first && replacement?.isA('material-site')) plan.offerDrivingMinutesTask.start(replacement);
}

/** Deletes all materials. Returns false if some of them had to stay. */
export function* removeAllMaterials(plan: Plan): Flow<boolean> {
  const materials = yield* plan.use(PlanParts).materials(plan.id).load();
  const [startSite, jobSite] = [yield* plan.load('startSite'), yield* plan.load('jobSite')];
  const fromStart = materials.filter(
    ({ materialSiteId }) => startSite?.isA('material-site') && materialSiteId === startSite.id,
  );
  // Changes only the plan here. The trucks follow when their site is removed. If a material cannot be deleted, its trucks stay.
  if (fromStart.length > 0) yield* saveValues(plan, { startSite: jobSite });

  let isAllRemoved = true;
  for (const material of materials)
    if (!(yield* removeMaterial(plan, material, { replacement: jobSite }))) isAllRemoved = false;

  // The plan starts at that plant again. Otherwise, trucks that are ordered later would miss it.
  if (fromStart.some(({ isDeleted }) => !isDeleted)) yield* trySave(plan, { startSite });

  return isAllRemoved;
}

function* stopStartingAt(plan: Plan, link: PlanMaterialSite, replacement?: Site): Flow {
  const { materialSiteId: id, materialSiteName: name } = link;
  if (!id) return;

  const site = { id, name, modelName: 'material-site' } as const;
  // A colleague may have chosen another start site meanwhile.
  yield* orIfFailed(plan.reloadRelationship('startSite'), null);
  const startSite = yield* plan.load('startSite');
  const isPlansStart = !!startSite?.isA('material-site') && startSite.id === id;
  const otherSite = isPlansStart ? null : startSite;
  const newSite =
    replacement?.isA('material-site') && replacement.canBeStartSite
      ? replacement
      : (otherSite ?? (yield* plan.load('jobSite')));

  // The server may have chosen this start site itself, by the plan's segments. So a new value does not mean that a colleague
  // has changed it.
  if (isPlansStart) yield* saveValues(plan, { startSite: newSite }, { overrulesOthers: true });
  // Some trucks may start at this site although their plan does not.
  if (!replacement) yield* tellOfTrucksAt(plan, site, isPlansStart);
  else if (newSite) yield* sendTrucks(plan, site, newSite);
}
