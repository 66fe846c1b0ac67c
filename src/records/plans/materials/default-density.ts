import { toNumber } from '@lib/numbers/parse-number';
import { minWithBlanksAsZero } from '@lib/numbers/statistics';
import { DEFAULT_LBS_PER_CUBIC_FOOT } from '@lib/units/quantity';
import { isPresent, type Maybe } from '@lib/values/presence';

interface OfMaterial {
  readonly materialType: Maybe<{ readonly lbsPerCubicFoot: Maybe<number> }>;
}

interface PlanOfMaterials {
  readonly meta: { readonly default_lbs_per_cubic_ft?: unknown };
  readonly jobProductionPlanSegments: readonly OfMaterial[];
  readonly jobProductionPlanMaterialTypes: readonly OfMaterial[];
}

/** Returns the density in pounds per cubic foot: the server's value, or else that of the lightest material. */
export function defaultDensity(plan: PlanOfMaterials): number {
  const fromServer = toNumber(plan.meta.default_lbs_per_cubic_ft);
  if (fromServer !== null) return fromServer;

  const segments = plan.jobProductionPlanSegments;
  const uses = segments.length > 0 ? segments : plan.jobProductionPlanMaterialTypes;
  const densities = uses.map((use) => use.materialType?.lbsPerCubicFoot).filter(isPresent);

  return minWithBlanksAsZero(densities) || DEFAULT_LBS_PER_CUBIC_FOOT;
}
