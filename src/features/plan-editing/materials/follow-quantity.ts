import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { floatEqual } from '@lib/numbers/arithmetic';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { materialName, type PlanMaterial, segmentsOf } from './plan-material';

/** After the quantity that the segments placed has become another. One segment takes the new one; how several share it is the user's to say. */
export function* followQuantity(plan: Plan, former: Maybe<number>, material: PlanMaterial): Flow {
  const { quantity, unitOfMeasure: unit } = material;
  if (!former || !quantity || floatEqual(former, quantity) || !unit?.isTon) return;

  yield* plan.load('jobProductionPlanSegments');
  const segments = segmentsOf(plan, material);
  if (!floatEqual(sumBy(segments, 'quantity'), former)) return;

  const [segment, ...others] = segments;
  // That of a measured mat follows from its length and width.
  if (segment && others.length === 0 && !(yield* segment.load('productionMeasurement'))) {
    yield* trySave(segment, { quantity });
    return;
  }

  plan
    .use(FlashMessages)
    .warning(
      `The plan’s segments still place ${formatQuantityIn('ton', former)} of ${materialName(material)}. The plant and the trucks go by them: change them, too.`,
      { sticky: true },
    );
}
