import { earliest } from '@lib/dates/compare-dates';
import { addMinutes, minutesBetween, wholeMinutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

export interface TruckDay {
  lastTransactionAt?: Maybe<Date>;
  readyToWorkAt?: Maybe<Date>;
  timeCardStartAt?: Maybe<Date>;
  timeCardEndAt?: Maybe<Date>;
}

/** Returns the minutes between the loads of one truck. */
export function cycleMinutesOf(loads: readonly { transactionAt: Date }[]): number[] {
  return loads.flatMap((load, index) => {
    const before = loads[index - 1];
    return before ? minutesBetween(before.transactionAt, load.transactionAt) : [];
  });
}

/**
 * Whether a truck is still working. It stops at the end of its time card. Without an end, it stops after two cycles without a
 * ticket.
 */
export function isTruckActive(truck: TruckDay, cycleMinutes: Maybe<number>, now: Date): boolean {
  if (truck.timeCardEndAt) return now < truck.timeCardEndAt;

  const lastSeenAt = truck.lastTransactionAt ?? truck.readyToWorkAt;
  return !!cycleMinutes && !!lastSeenAt && now < addMinutes(lastSeenAt, 2 * cycleMinutes);
}

/**
 * Returns how long a truck has been without a new load. The minutes stop at the end of its time card. Without a card, they stop
 * at the end of the plan.
 */
export function minutesSinceLastLoad(truck: TruckDay, planEndAt: Maybe<Date>, now: Date): number | null {
  const { lastTransactionAt: last, timeCardStartAt, timeCardEndAt } = truck;
  if (!last) return null;

  const stopsWithPlan = !timeCardStartAt && !timeCardEndAt && planEndAt && last <= planEndAt;
  const until = earliest([now, timeCardEndAt, stopsWithPlan ? planEndAt : null]) ?? now;

  return Math.max(0, wholeMinutesBetween(last, until));
}

interface WorkingTruck extends TruckDay {
  transactions: readonly { transactionAt: Date }[];
  startAt: Maybe<Date>;
  lastProjectedTransaction?: { unloadAt: Date };
}

/** Returns the working time of each truck. A truck that is still working gets the end that is expected. */
export function workingSpans(trucks: readonly WorkingTruck[]): { startAt: Date; endAt: Date }[] {
  return trucks.flatMap((truck) => {
    const startAt = truck.timeCardStartAt ?? truck.transactions[0]?.transactionAt ?? truck.startAt;
    const endAt = truck.timeCardEndAt ?? truck.lastProjectedTransaction?.unloadAt ?? truck.lastTransactionAt;

    return startAt && endAt && (truck.lastTransactionAt ?? truck.timeCardEndAt) ? { startAt, endAt } : [];
  });
}
