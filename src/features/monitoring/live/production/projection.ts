import { latest } from '@lib/dates/compare-dates';
import { addMinutes, hoursBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { TruckDay } from './truck-activity';

interface Truck extends TruckDay {
  startAt?: Maybe<Date>;
  tonsAvg?: Maybe<number>;
  isStartSiteJobSite?: boolean;
}

interface Outlook {
  /** The tons that have been delivered so far. */
  tons: number;
  tonsAvg: number;
  target: number;
  cycleMinutes: Maybe<number>;
  now: Date;
  cutOffAt?: Maybe<Date>;
}

export interface ProjectedLoad<Shift> {
  shift: Shift;
  transactionAt: Date;
  tonsTotal: number;
  loadAt: Date;
  unloadAt: Date;
}

/** The most loads to project. Without a limit, a mistyped target could freeze the page. */
const MOST_LOADS = 5000;

/**
 * Returns the loads that are still to come if each truck keeps its cycle time. It stops after the load that passes the target. An
 * overdue load is expected now.
 */
export function projectLoads<Shift extends Truck>(
  trucks: readonly Shift[],
  outlook: Outlook,
): ProjectedLoad<Shift>[] {
  const { tons, tonsAvg, cycleMinutes, now, cutOffAt } = outlook;
  const target = Math.trunc(outlook.target);
  if (!cycleMinutes || tonsAvg <= 0) return [];

  const entries: { shift: Shift; transactionAt: Date }[] = [];
  let [expected, goesOn] = [tons, true];

  // If the last truck has reached the cut-off time, no truck gets another load.
  for (let pass = 1; goesOn && expected < target && entries.length < MOST_LOADS; pass++) {
    goesOn = false;

    for (const shift of trucks) {
      const from = shift.lastTransactionAt ?? shift.readyToWorkAt ?? shift.startAt;
      const nextAt = from && latest([addMinutes(from, Math.trunc(cycleMinutes)), now]);
      const transactionAt = nextAt && addMinutes(nextAt, (pass - 1) * Math.trunc(cycleMinutes));

      expected += shift.tonsAvg || tonsAvg;
      goesOn = !!transactionAt && (!cutOffAt || transactionAt < cutOffAt);
      if (transactionAt && goesOn) entries.push({ shift, transactionAt });
    }
  }

  let total = tons;
  const loads = sortBy(entries, ({ transactionAt }) => Number(transactionAt)).map(
    ({ shift, transactionAt }) => {
      const loadAt = addMinutes(transactionAt, shift.isStartSiteJobSite ? -cycleMinutes / 2 : 0);
      total += shift.tonsAvg || tonsAvg;

      return {
        shift,
        transactionAt,
        tonsTotal: total,
        loadAt,
        unloadAt: addMinutes(loadAt, cycleMinutes / 2),
      };
    },
  );
  const passing = loads.findIndex(({ tonsTotal }) => tonsTotal > target);

  return passing < 0 ? loads : loads.slice(0, passing + 1);
}

/** Returns the tons per hour between the last real load and the last projected one. */
export function projectedRate(
  loads: readonly ProjectedLoad<unknown>[],
  tons: number,
  lastLoadAt: Date,
): number | undefined {
  const last = loads.at(-1);
  const hours = last ? hoursBetween(lastLoadAt, last.loadAt) : 0;

  return last && hours > 0 ? (last.tonsTotal - tons) / hours : undefined;
}
