import type { Flow } from '@core/tasks/run';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { floatEqual } from '@lib/numbers/arithmetic';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { materialName, type PlanMaterial, segmentsOf } from './plan-material';

/** After the quantity that the segments placed has become another. */
export function* tellOfSegments(plan: Plan, former: Maybe<number>, material: PlanMaterial): Flow {
  const { quantity, unitOfMeasure: unit } = material;
  if (!former || !quantity || floatEqual(former, quantity) || !unit?.isTon) return;

  yield* plan.load('jobProductionPlanSegments');
  if (!floatEqual(sumBy(segmentsOf(plan, material), 'quantity'), former)) return;

  plan
    .use(FlashMessages)
    .warning(
      `The plan’s segments still place ${formatQuantityIn('ton', former)} of ${materialName(material)}. The plant and the trucks go by them: change them, too.`,
      { sticky: true },
    );
}
