import { addMinutes } from '@lib/dates/instant';
import { sum } from '@lib/numbers/statistics';
import { getAdjustedEndAtDuration, type PacedPlan } from './shift-end-estimate';
import {
  type HauledShift,
  type TicketCycle,
  type TimeBetweenTransactions,
  truckCyclesOf,
} from './truck-cycles';

export const TRUCK_STATES = {
  wait_at_material_site: { stateLabel: 'Waiting at material site', color: 'orange' },
  handle_load_at_material_site: { stateLabel: 'Loading', color: 'purple' },
  driving_to_job_site: { stateLabel: 'Driving to job site', color: 'blue' },
  wait_at_job_site: { stateLabel: 'Waiting at job site', color: 'red' },
  handle_load_at_job_site: { stateLabel: 'Unloading', color: 'green' },
  driving_to_material_site: { stateLabel: 'Driving to material site', color: 'blue' },
} as const;

export type TruckStateName = keyof typeof TRUCK_STATES;

export type TruckStateEntry = (typeof TRUCK_STATES)[TruckStateName] & {
  name: TruckStateName;
  startAt: Date;
  endAt: Date;
  /** In minutes. */
  duration: number;
  materialType: TicketCycle['materialType'];
};

type TruckStep = readonly [name: TruckStateName, minutes: number];

/**
 * Works out from the tickets what a truck did all day. Each cycle takes the planned minutes, and the truck has waited for the
 * rest.
 */
export function truckStateLog(
  shift: HauledShift,
  plan: PacedPlan,
  timeBetweenTransactions: TimeBetweenTransactions,
): { stateLog: TruckStateEntry[]; warnings: string[] } {
  const { cycles, checkInAt, warnings } = truckCyclesOf(shift, timeBetweenTransactions);
  const stateLog: TruckStateEntry[] = [];
  let at = checkInAt;

  for (const cycle of cycles) {
    const { duration, errors } = cycle.transactionAt
      ? { duration: cycle.cycleTime, errors: [] }
      : getAdjustedEndAtDuration(shift, at, shift.impliedEndAt);
    warnings.push(...errors);

    for (const [name, minutes] of fitToMinutes(stepsOf(cycle, plan, at), duration)) {
      const endAt = addMinutes(at, minutes);
      stateLog.push({
        ...TRUCK_STATES[name],
        name,
        startAt: at,
        endAt,
        duration: minutes,
        materialType: cycle.materialType,
      });
      at = endAt;
    }
    at = cycle.transactionAt ?? at;
  }

  return { stateLog, warnings };
}

/** Returns the planned steps of a cycle. One of them is the wait, with 0 minutes until `fitToMinutes` sets it. */
function stepsOf(cycle: TicketCycle, plan: PacedPlan, at: Date): TruckStep[] {
  const driving = Math.round(plan.getSegmentAttribute(at, 'drivingMinutesPerCycle') / 2);
  const out: TruckStep = ['driving_to_job_site', driving];
  const unload: TruckStep = [
    'handle_load_at_job_site',
    plan.getSegmentAttribute(at, 'productionMinutesPerTruck'),
  ];
  const back: TruckStep = ['driving_to_material_site', driving];
  const load: TruckStep = [
    'handle_load_at_material_site',
    plan.getSegmentAttribute(at, 'materialSiteMinutesPerCycle'),
  ];

  if (!cycle.transactionAt) return [out, ['wait_at_job_site', 0], unload];
  if (cycle.onTrip === 0) return [['wait_at_material_site', 0], load];

  return cycle.isWaitingAtJobSite
    ? [out, ['wait_at_job_site', 0], unload, back, load]
    : [out, unload, back, ['wait_at_material_site', 0], load];
}

/**
 * Makes the steps as long as the cycle really was. If it took longer than planned, the truck waited. If it was quicker, all steps
 * shrink.
 */
function fitToMinutes(steps: readonly TruckStep[], minutes: number): TruckStep[] {
  const planned = sum(steps.map(([, length]) => length));
  const scale = planned > minutes ? minutes / planned : 1;

  return steps
    .map(([name, length]): TruckStep => [name, name.startsWith('wait') ? minutes - planned : length * scale])
    .filter(([, length]) => length > 0);
}
