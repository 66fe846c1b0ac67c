import { safeDivide } from '@lib/numbers/arithmetic';
import type { Maybe } from '@lib/values/presence';

/** The values that a segment takes from its plan, unless it has its own. */
export const CYCLE_PARAMETERS = [
  'drivingMinutesPerCycle',
  'materialSiteMinutesPerCycle',
  'tonsPerCycle',
  'productionMinutesPerTruck',
] as const;

export type CycleParameter = (typeof CYCLE_PARAMETERS)[number];

type CycleInputs = Readonly<
  Record<
    CycleParameter | 'quantityPerHour' | 'plannedUnproductiveMinutesPerHour' | 'parallelProductionCount',
    Maybe<number>
  >
>;

/** Minutes and tons per hour; null where an input is missing. "Peak" is within the productive part of each hour. */
export interface TruckCycle {
  /** A fraction. */
  plannedEfficiencyPercentage: number;
  peakProductionRatePerHour: number | null;
  peakProductionMinutesPerTruck: number | null;
  peakProductiveCycleTime: number | null;
  netProductiveCycleTime: number | null;
  /** At peak. */
  supplyRatePerTruck: number | null;
  /** The count, with fractions, at which supply meets demand. */
  optimalTruckCount: number | null;
}

const ratio = (dividend: Maybe<number>, divisor: Maybe<number>) => safeDivide(dividend, divisor) || null;

/** A truck's round: drive both ways, load, and feed the crew. */
export function truckCycleOf(inputs: CycleInputs): TruckCycle {
  const {
    drivingMinutesPerCycle: driving,
    materialSiteMinutesPerCycle: loading,
    tonsPerCycle: load,
  } = inputs;
  const efficiency = (60 - (inputs.plannedUnproductiveMinutesPerHour ?? 0)) / 60;
  const peakRate = ratio(inputs.quantityPerHour, efficiency);

  const loadsPerLineHour = ratio(ratio(peakRate, inputs.parallelProductionCount), load);
  const feeding = inputs.productionMinutesPerTruck ?? ratio(60, loadsPerLineHour);
  const peakCycle =
    driving == null || loading == null || feeding === null ? null : Math.trunc(driving) + loading + feeding;
  const supplyRatePerTruck = ratio((load ?? 0) * 60, peakCycle);

  return {
    plannedEfficiencyPercentage: efficiency,
    peakProductionRatePerHour: peakRate,
    peakProductionMinutesPerTruck: feeding,
    peakProductiveCycleTime: peakCycle,
    netProductiveCycleTime: ratio(peakCycle, efficiency),
    supplyRatePerTruck,
    optimalTruckCount: ratio(peakRate, supplyRatePerTruck),
  };
}
