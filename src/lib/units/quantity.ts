import { toNumber, type Numeric } from '../numbers/parse-number';
import { lookUp } from '../values/objects';
import type { Maybe } from '../values/presence';

/** The density of compacted hot-mix asphalt. It is used for materials without a density. */
export const DEFAULT_LBS_PER_CUBIC_FOOT = 145;

export const LBS_PER_TON = 2000;
export const CUBIC_FEET_PER_CUBIC_YARD = 27;

interface MeasuredSegment {
  productionMeasurement?: Maybe<{ depthInches?: Maybe<number>; densityLbsPerCubicFoot?: Maybe<number> }>;
}

export interface ConvertiblePlan {
  defaultLbsPerCubicFoot?: Maybe<number>;
  jobProductionPlanSegments?: Maybe<readonly MeasuredSegment[]>;
}

export interface QuantityConversion {
  /** In tons. With `inverse`, in the given unit. */
  quantity: Maybe<Numeric>;
  plan?: Maybe<ConvertiblePlan>;
  materialType?: Maybe<{ lbsPerCubicFoot?: Maybe<number> }>;
  inverse?: boolean;
}

interface Unit {
  metric: 'mass' | 'volume' | 'area';
  /** In pounds, cubic feet or square feet. */
  size: number;
}

const TON: Unit = { metric: 'mass', size: LBS_PER_TON };
const CUBIC_YARD: Unit = { metric: 'volume', size: CUBIC_FEET_PER_CUBIC_YARD };
const SQUARE_YARD: Unit = { metric: 'area', size: 9 };

const USUAL_UNIT_OF_METRIC = { mass: TON, volume: CUBIC_YARD, area: SQUARE_YARD };

const UNITS: Record<string, Unit> = {
  t: TON,
  tn: TON,
  ton: TON,
  lb: { metric: 'mass', size: 1 },
  kg: { metric: 'mass', size: 2.20462 },
  mt: { metric: 'mass', size: 2204.62 },
  cy: CUBIC_YARD,
  cf: { metric: 'volume', size: 1 },
  sy: SQUARE_YARD,
  sf: { metric: 'area', size: 1 },
};

export function tonsToCubicYards(tons: number, lbsPerCubicFoot: number): number {
  return (tons * LBS_PER_TON) / (CUBIC_FEET_PER_CUBIC_YARD * lbsPerCubicFoot);
}

/**
 * Converts tons to another unit. With `inverse`, converts that unit to tons. Returns undefined for an unknown unit, or for an
 * area without a depth. Then show the quantity unchanged.
 */
export function convertQuantityToMetric(
  { metric, abbreviation }: { metric?: Maybe<string>; abbreviation?: Maybe<string> },
  conversion: QuantityConversion,
): number | undefined {
  const unit = abbreviation
    ? lookUp(UNITS, abbreviation.toLowerCase().replace(/s$/, ''))
    : lookUp(USUAL_UNIT_OF_METRIC, metric);
  const quantity = toNumber(conversion.quantity);
  const lbsPerUnit = unit && weightOf(unit, conversion);
  if (quantity === null || !lbsPerUnit) return undefined;

  const tonsPerUnit = lbsPerUnit / LBS_PER_TON;
  return conversion.inverse ? quantity * tonsPerUnit : quantity / tonsPerUnit;
}

function weightOf({ metric, size }: Unit, { plan, materialType }: QuantityConversion): number | undefined {
  if (metric === 'mass') return size;

  const density = materialType?.lbsPerCubicFoot || plan?.defaultLbsPerCubicFoot || DEFAULT_LBS_PER_CUBIC_FOOT;
  if (metric === 'volume') return size * density;

  const mat = plan?.jobProductionPlanSegments
    ?.map((segment) => segment.productionMeasurement)
    .find((measurement) => measurement?.depthInches);
  return mat?.depthInches
    ? size * (mat.depthInches / 12) * (mat.densityLbsPerCubicFoot || density)
    : undefined;
}
