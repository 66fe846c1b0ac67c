import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts, SEGMENT_INCLUDE } from '@features/plans/editor/plan-parts';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Confirm } from '@ui/overlays/confirm';
import { materialName, type Origin, type PlanMaterial, segmentsOf } from './plan-material';

/** After a material has become another, or comes from elsewhere: the plants are asked for both while segments place the former. */
export function* offerToMoveSegments(plan: Plan, former: Origin, material: PlanMaterial): Flow {
  const { materialTypeId, materialSiteId } = material;
  const materials = yield* plan.use(PlanParts).materials(plan.id).load();
  const others = materials.filter((each) => each.materialTypeId === former.materialTypeId);
  const twins = others.filter((each) => each.materialSiteId === former.materialSiteId);
  if (twins.includes(material)) return;

  yield* plan.load('jobProductionPlanSegments', { include: SEGMENT_INCLUDE });
  if (twins.length > 0) {
    // Only the user knows which of the segments belong to which material.
    if (segmentsOf(plan, former).length > 0 && segmentsOf(plan, material).length === 0)
      plan
        .use(FlashMessages)
        .warning(`No segment asks for ${materialName(material)}. Change the segments, too.`, {
          sticky: true,
        });
    return;
  }

  // A segment without a site goes on taking the material from wherever else the plan has it.
  const isElsewhere = others.some((each) => each !== material);
  const segments = segmentsOf(plan, former).filter((segment) => segment.materialSiteId || !isElsewhere);
  const [segment] = segments;
  if (!segment) return;

  const isMeant = yield* plan.use(Confirm).ask({
    title: 'Change the segments, too?',
    message: `The plan’s segments still ask for ${formatQuantityIn('ton', sumBy(segments, 'quantity'))} of ${joinPresent([materialName(segment), segment.materialSite?.name], ' from ')}.`,
    confirmLabel: 'Change Segments',
    cancelLabel: 'Keep Segments',
  });
  if (!isMeant) return;

  // A route that was picked leads to the former site.
  const route = materialSiteId !== former.materialSiteId && { selectedGoogleRoute: null };
  yield* trySave(segments, { materialTypeId, materialSiteId, ...route });
}
