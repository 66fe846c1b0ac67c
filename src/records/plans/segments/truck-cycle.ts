import { safeDivide } from '@lib/numbers/arithmetic';
import type { Maybe } from '@lib/values/presence';

/** A segment has the plan's values for these, unless it has its own. */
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

/**
 * Times are in minutes, and rates in tons per hour. "Peak" values leave out the unproductive minutes of each hour. A value is
 * null if an input is missing.
 */
export interface TruckCycle {
  /** The productive part of an hour, as a fraction of 1. */
  plannedEfficiencyPercentage: number;
  peakProductionRatePerHour: number | null;
  peakProductionMinutesPerTruck: number | null;
  peakProductiveCycleTime: number | null;
  netProductiveCycleTime: number | null;
  /** The tons per hour that one truck brings at peak. */
  supplyRatePerTruck: number | null;
  /** The number of trucks at which neither the trucks nor the crew wait. It can be a fraction. */
  optimalTruckCount: number | null;
}

const ratio = (dividend: Maybe<number>, divisor: Maybe<number>) => safeDivide(dividend, divisor) || null;

/** Calculates how long a truck needs to load, drive to the crew, unload and drive back. */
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
