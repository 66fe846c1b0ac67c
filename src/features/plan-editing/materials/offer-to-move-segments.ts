import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { trySave } from '@data/persistence/try-save';
import { tellOfMovedStart } from '@features/plan-editing/locations/change-job-site';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts, SEGMENT_INCLUDE } from '@features/plans/editor/plan-parts';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { warnAboutPlan } from '@records/plans/warn-about-plan';
import { Confirm } from '@ui/overlays/confirm';
import { materialName, type Origin, type PlanMaterial, segmentsOf } from './plan-material';

/**
 * Call after a material has been replaced, or has got another type or site. If segments still place the former material, this
 * offers to change them. Otherwise, the plants would be asked for both. If it is not known which material has replaced the former
 * one, the user reads that the segments must be changed by hand.
 */
export function* offerToMoveSegments(
  plan: Plan,
  former: Origin & Pick<PlanMaterial, 'defaultCostCodeId'>,
  material: PlanMaterial | undefined,
): Flow {
  const materials = yield* plan.use(PlanParts).materials(plan.id).load();
  const others = materials.filter((each) => each.materialTypeId === former.materialTypeId);
  const twins = others.filter((each) => each.materialSiteId === former.materialSiteId);
  if (material ? twins.includes(material) : twins.length > 0) return;

  yield* plan.load('jobProductionPlanSegments', { include: SEGMENT_INCLUDE });
  if (material && twins.length > 0) {
    // The plan has another material like the former one, so only the user knows which segments belong to which.
    if (segmentsOf(plan, former).length > 0 && segmentsOf(plan, material).length === 0)
      warnAboutPlan(plan, `No segment asks for ${materialName(material)}. Change the segments, too.`);
    return;
  }

  // A segment without a site takes the material from any site. If the plan still has it elsewhere, the segment stays.
  const isStillOnPlan = others.some((each) => each !== material);
  const segments = segmentsOf(plan, former).filter((segment) => segment.materialSiteId || !isStillOnPlan);
  const [segment] = segments;
  if (!segment) return;

  const origin = (from: PlanMaterial | typeof segment) =>
    joinPresent([materialName(from), from.materialSite?.name], ' from ');
  const message = `The plan’s segments still ask for ${formatQuantityIn('ton', sumBy(segments, 'quantity'))} of ${origin(segment)}.`;
  if (!material) return warnAboutPlan(plan, `${message} Change them, too.`);

  const isConfirmed = yield* plan.use(Confirm).ask({
    title: 'Change the segments, too?',
    message: `${message} Change them to ${origin(material)}?`,
    confirmLabel: 'Change Segments',
    cancelLabel: 'Keep Segments',
  });
  if (!isConfirmed) return;

  const { materialTypeId, materialSiteId, defaultCostCodeId } = material;
  // A picked route leads to the former site, so it is cleared.
  const route = materialSiteId !== former.materialSiteId && { selectedGoogleRoute: null };
  const startSite = yield* orIfFailed(plan.load('startSite'), null);
  const isSaved = yield* trySave(segments, (each) => ({
    materialTypeId,
    materialSiteId,
    ...route,
    // A segment that had the former material's cost code gets that of the new one, as in its own form.
    ...(defaultCostCodeId &&
      each.costCodeId &&
      each.costCodeId === former.defaultCostCodeId && { costCodeId: defaultCostCodeId }),
  }));
  if (!isSaved) warnAboutPlan(plan, `${message} Change them, too.`);
  yield* tellOfMovedStart(plan, startSite);
}
