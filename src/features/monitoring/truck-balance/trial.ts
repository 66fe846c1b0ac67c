import type { RecordOf } from '@core/store/record-types';
import { isBlank, type Maybe, presence } from '@lib/values/presence';
import { balanceOf, type SegmentBalance } from '@records/plans/segments/segment-balance';
import { CYCLE_PARAMETERS, type CycleParameter, truckCycleOf } from '@records/plans/segments/truck-cycle';

type Segment = RecordOf<'job-production-plan-segment'>;

export const PLAN_PARAMETERS = [...CYCLE_PARAMETERS, 'costPerTruckHour', 'costPerCrewHour'] as const;
export type PlanParameter = (typeof PLAN_PARAMETERS)[number];

/** Values that the user tries out. The records get them only when the user saves. Null clears a value. */
export interface Trial {
  plan: Readonly<Partial<Record<PlanParameter, number | null>>>;
  /** The values of each segment, by the segment's id. */
  segments: Readonly<Record<string, Readonly<Partial<Record<CycleParameter, number | null>>>>>;
}

/** Returns the value that a segment would use: its own one, or else the plan's. */
function triedValue(segment: Segment, name: CycleParameter, trial: Trial): Maybe<number> {
  return triedOwnValue(segment, name, trial) ?? triedPlanValue(segment, name, trial);
}

export function triedOwnValue(segment: Segment, name: CycleParameter, trial: Trial): Maybe<number> {
  const own = trial.segments[segment.id] ?? {};

  return name in own ? own[name] : presence(segment[name]);
}

function triedPlanValue(segment: Segment, name: PlanParameter, { plan }: Trial): Maybe<number> {
  return name in plan ? plan[name] : segment.jobProductionPlan?.[name];
}

/**
 * Returns the values to store with a segment. If a value equals the plan's, it is stored as blank. But if the user is also trying
 * out another value for the plan, it is stored as it is.
 */
export function overridesOf(
  segment: Segment,
  { plan, segments }: Trial,
): Partial<Record<CycleParameter, number | null>> {
  const tried = segments[segment.id] ?? {};

  return Object.fromEntries(
    CYCLE_PARAMETERS.filter((name) => name in tried).map((name) => {
      const value = tried[name] ?? null;
      return [name, name in plan ? value : segment.overrideFor(name, value)];
    }),
  );
}

const REQUIRED_VALUES = [
  ['drivingMinutesPerCycle', 'the driving minutes'],
  ['materialSiteMinutesPerCycle', 'the minutes at the material site'],
  ['tonsPerCycle', 'the tons of a load'],
] as const;

/** Returns the names of the values that the plan or its segments still need before costs can be calculated. */
export function missingValues(plan: RecordOf<'job-production-plan'>, trial: Trial): string[] {
  const productive = plan.jobProductionPlanSegments.filter(({ quantity }) => quantity);
  const costs = [
    ['costPerTruckHour', 'the cost of a truck hour'],
    ['costPerCrewHour', 'the cost of a crew hour'],
  ] as const;

  return [
    ...REQUIRED_VALUES.filter(([name]) =>
      productive.some((segment) => {
        const value = triedValue(segment, name, trial);
        return isBlank(value) || (name === 'tonsPerCycle' && value === 0);
      }),
    ),
    ...costs.filter(([name]) => isBlank(name in trial.plan ? trial.plan[name] : plan[name])),
  ].map(([, words]) => words);
}

export function triedBalance(segment: Segment, truckCount: number, trial: Trial): SegmentBalance<Segment> {
  const { quantity, quantityPerHour, plannedHours, plannedUnproductiveMinutesPerHour } = segment;
  const cycle = truckCycleOf({
    quantityPerHour,
    plannedUnproductiveMinutesPerHour,
    parallelProductionCount: segment.jobProductionPlan?.parallelProductionCount,
    drivingMinutesPerCycle: triedValue(segment, 'drivingMinutesPerCycle', trial),
    materialSiteMinutesPerCycle: triedValue(segment, 'materialSiteMinutesPerCycle', trial),
    tonsPerCycle: triedValue(segment, 'tonsPerCycle', trial),
    productionMinutesPerTruck: triedValue(segment, 'productionMinutesPerTruck', trial),
  });
  const priced = {
    quantity,
    quantityPerHour,
    plannedHours,
    costPerTruckHour: triedPlanValue(segment, 'costPerTruckHour', trial) ?? 0,
    costPerCrewHour: triedPlanValue(segment, 'costPerCrewHour', trial) ?? 0,
    cycle,
  };

  return { ...balanceOf(priced, truckCount), segment };
}
