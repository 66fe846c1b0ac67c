import { hoursBetween, MS_PER_MINUTE } from '../dates/instant';
import { roundTo } from '../numbers/arithmetic';

export interface HauledLoad {
  transactionAt: Date;
  tons: number;
}

export interface HourlyRate {
  x: Date;
  /** The tons in the hour that ends with this minute. */
  y: number;
  hourBeforeProduction: number;
}

/** Returns the tons per hour at each load after the first hour. Give the loads in order of time. */
export function hourlyRates(loads: readonly HauledLoad[]): HourlyRate[] {
  const minuteOf = (at: Date) => Math.floor(Number(at) / MS_PER_MINUTE);

  /** Returns a function that adds up the tons until a minute. Call it with later and later minutes. */
  function runningTotal() {
    let [next, total] = [0, 0];

    return (minute: number) => {
      for (let load = loads[next]; load && minuteOf(load.transactionAt) <= minute; load = loads[++next])
        total += load.tons;

      return total;
    };
  }

  const [first] = loads;
  const [totalNow, totalBefore] = [runningTotal(), runningTotal()];

  return loads
    .filter(({ transactionAt }) => first && roundTo(hoursBetween(first.transactionAt, transactionAt), 2) > 1)
    .map(({ transactionAt: x }) => {
      const hourBeforeProduction = totalBefore(minuteOf(x) - 60);

      return { x, y: totalNow(minuteOf(x)) - hourBeforeProduction, hourBeforeProduction };
    });
}
