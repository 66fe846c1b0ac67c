import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { trySave } from '@data/persistence/try-save';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts, SEGMENT_INCLUDE } from '@features/plans/editor/plan-parts';
import { floatEqual } from '@lib/numbers/arithmetic';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { warnAboutPlan } from '@records/plans/warn-about-plan';
import { materialName, type PlanMaterial, segmentsOf } from './plan-material';

/**
 * Call after a material's quantity has changed. If one segment places the material, it gets the new quantity. If there are
 * several, the user reads that they must be changed by hand.
 */
export function* followQuantity(plan: Plan, former: Maybe<number>, material: PlanMaterial): Flow {
  const { quantity, unitOfMeasure: unit } = material;
  if (!former || !quantity || floatEqual(former, quantity) || !unit?.isTon) return;

  yield* plan.load('jobProductionPlanSegments', { include: SEGMENT_INCLUDE });
  const segments = segmentsOf(plan, material);
  if (!floatEqual(sumBy(segments, 'quantity'), former)) return;

  const [segment, ...others] = segments;
  // The quantity of a measured segment follows from its length and width.
  if (segment && others.length === 0 && !(yield* segment.load('productionMeasurement'))) {
    if (yield* trySave(segment, { quantity })) yield* tellOfTheRest(plan, former, quantity);
    return;
  }

  warnAboutPlan(
    plan,
    `The plan’s segments still place ${formatQuantityIn('ton', former)} of ${materialName(material)}. The plant and the trucks go by them: change them, too.`,
  );
}

/**
 * Tells the user what is planned for the former quantity: the shifts, and what the plan produces of its project. Otherwise, the
 * project counts tons as planned that nobody is going to place.
 */
function* tellOfTheRest(plan: Plan, former: number, tons: number): Flow {
  const shifts = yield* orIfFailed(plan.load('jobScheduleShifts'), []);
  const { length } = shifts.filter(({ cancelledAt }) => !cancelledAt);

  const produced = plan.projectId
    ? yield* orIfFailed(plan.use(PlanParts).revenueItems(plan.id).load(), [])
    : [];
  const unchanged = produced.flatMap(({ quantity, projectPhaseRevenueItem }) => {
    const item = projectPhaseRevenueItem?.projectRevenueItem;
    const isSame = item?.unitOfMeasure?.isTon && floatEqual(quantity ?? 0, former);
    return isSame ? `${formatQuantityIn('ton', former)} of the revenue item ${item.label}` : [];
  });

  const rest = joinPresent([length > 0 && countOf(length, 'shift'), ...unchanged], ', ');
  if (rest)
    plan
      .use(FlashMessages)
      .info(`The segment places ${formatQuantityIn('ton', tons)} now. Still planned: ${rest}.`);
}
