import type { RecordOf } from '@core/store/record-types';
import { hoursBetween } from '@lib/dates/instant';
import { sum } from '@lib/numbers/statistics';

export type Tie = RecordOf<'equipment-movement-stop-requirement'>;
type Plan = RecordOf<'job-production-plan'>;

/** Returns how long the machines were under way, from each pickup to the drop of the same move. */
export function getTravelHoursFromPickupRequirements(pickups: readonly Tie[]): number {
  return sum(
    pickups.map((pickup) => {
      const drop = pickup.stop?.trip?.dropRequirements.find(
        ({ requirement }) => requirement === pickup.requirement,
      );
      const [from, to] = [pickup.stopCompletion?.completedAt, drop?.stopCompletion?.completedAt];

      return from && to ? hoursBetween(from, to) : 0;
    }),
  );
}

/** Returns what these pickups cost. A driver's pay is split evenly among the machines of the trip. */
export function getCostFromPickupRequirements(pickups: readonly Tie[], plans: readonly Plan[]): number {
  return sum(
    pickups.map(({ stop }) => {
      const plan = plans.find((each) => each === stop?.trip?.jobProductionPlan);
      const drops = stop?.trip?.dropRequirements.length ?? 0;

      return drops > 0 ? (plan?.timeCards[0]?.costAmount ?? 0) / drops : 0;
    }),
  );
}
