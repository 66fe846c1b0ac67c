import { safeDivide } from '@lib/numbers/arithmetic';
import type { Maybe } from '@lib/values/presence';
import type { TruckCycle } from './truck-cycle';

interface PricedSegment {
  readonly quantity: Maybe<number>;
  readonly quantityPerHour: Maybe<number>;
  readonly plannedHours: number;
  readonly costPerTruckHour: number;
  readonly costPerCrewHour: number;
  readonly cycle: TruckCycle;
}

export interface SegmentBalance<Segment> {
  segment: Segment;
  /** The cost of the trucks that wait for the crew. */
  truckerBalance: number;
  /** The cost of the crew while it waits for trucks. */
  crewBalance: number;
  bufferMinutes: number;
}

/** Returns what it costs if a segment has too many or too few trucks. Without trucks, both costs are 0. */
export function balanceOf<Segment extends PricedSegment>(
  segment: Segment,
  truckCount: number,
): SegmentBalance<Segment> {
  const { quantity, quantityPerHour, plannedHours, costPerTruckHour, costPerCrewHour, cycle } = segment;
  const ratePerTruck = (cycle.supplyRatePerTruck ?? 0) * cycle.plannedEfficiencyPercentage;
  const supplyRate = ratePerTruck * truckCount;
  const supplied = supplyRate * plannedHours;

  const surplusShare = Math.max(0, safeDivide(truckCount, cycle.optimalTruckCount) - 1);
  const bufferMinutes = surplusShare * (cycle.netProductiveCycleTime ?? 0);
  const balance = { segment, truckerBalance: 0, crewBalance: 0, bufferMinutes };

  if (!quantity) return { ...balance, truckerBalance: plannedHours * costPerTruckHour * truckCount };
  if (supplied > quantity)
    return { ...balance, truckerBalance: ((supplied - quantity) / ratePerTruck) * costPerTruckHour };
  if (supplyRate <= 0) return balance;

  return {
    ...balance,
    crewBalance: ((quantityPerHour ?? 0) / supplyRate - 1) * plannedHours * costPerCrewHour,
  };
}
