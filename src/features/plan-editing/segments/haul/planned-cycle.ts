import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

interface CycleSegment {
  readonly quantity: Maybe<number>;
  readonly productionMinutes: Maybe<number>;
  readonly plannedUnproductiveMinutesPerHour: Maybe<number>;
  readonly drivingMinutesPerCycle: Maybe<number>;
}

interface CyclePlan {
  readonly parallelProductionCount: Maybe<number>;
  readonly tonsPerCycle: Maybe<number>;
  readonly materialSiteMinutesPerCycle: Maybe<number>;
}

/** Returns the minutes of one truck's round, with its part of the unproductive minutes. Null if a value is missing. */
export function netProductiveCycleTime(segment: CycleSegment, plan: CyclePlan): number | null {
  const {
    quantity,
    productionMinutes,
    plannedUnproductiveMinutesPerHour: lost,
    drivingMinutesPerCycle,
  } = segment;
  const { parallelProductionCount, tonsPerCycle, materialSiteMinutesPerCycle } = plan;

  if (!quantity || !productionMinutes || !tonsPerCycle || lost == null || lost >= 60) return null;
  if (
    parallelProductionCount == null ||
    drivingMinutesPerCycle == null ||
    materialSiteMinutesPerCycle == null
  )
    return null;

  const efficiency = (60 - lost) / 60;
  const peakRatePerHour = quantity / (productionMinutes / 60) / efficiency;
  const minutesPerTruck = 60 / (peakRatePerHour / parallelProductionCount / tonsPerCycle);

  return (Math.trunc(drivingMinutesPerCycle) + materialSiteMinutesPerCycle + minutesPerTruck) / efficiency;
}

/** Returns the percentile that is nearest to these minutes. `percentiles` holds the minutes of the 10th, the 20th and so on. */
export function percentileOf(minutes: number | null, percentiles: Maybe<readonly number[]>): number | null {
  if (minutes === null || !percentiles) return null;

  const [nearest] = sortBy([...percentiles.entries()], ([, value]) => Math.abs(value - minutes));

  return nearest ? (nearest[0] + 1) * 10 : null;
}
