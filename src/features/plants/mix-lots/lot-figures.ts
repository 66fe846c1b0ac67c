import { hoursBetween } from '@lib/dates/instant';
import { uniq } from '@lib/lists/uniq';
import { safeDivide } from '@lib/numbers/arithmetic';
import { medianWithZeros, sum, sumBy } from '@lib/numbers/statistics';
import { isPresent, type Maybe } from '@lib/values/presence';

/** The fields of a mix run from which the figures are calculated. */
export interface MixLot {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
  startOn: Maybe<string>;
  durationHours: number;
  tonsPerHourAvg: Maybe<number>;
  temperatureAvg: Maybe<number>;
  acTemperatureAvg: Maybe<number>;
  tons: number;
  acTons: number;
  aggTons: number;
}

const LONGEST_TRANSITION_HOURS = 4;

/** Returns the hours between a mix run and the next one. A long pause does not count as a transition, so it returns 0. */
export function calculateTransitionHours(
  lot: Pick<MixLot, 'endAt'>,
  next: Pick<MixLot, 'startAt'> | undefined,
  limit = LONGEST_TRANSITION_HOURS,
): number {
  if (!lot.endAt || !next?.startAt) return 0;

  const hours = hoursBetween(lot.endAt, next.startAt);
  return hours < limit ? hours : 0;
}

/** Calculates the totals and averages of some mix runs. Sort the runs by their start first. */
export function mixLotFigures(lots: readonly MixLot[]) {
  const hours = sumBy(lots, 'durationHours');
  const tons = sumBy(lots, 'tons');
  const acTons = sumBy(lots, 'acTons');
  const aggTons = sumBy(lots, 'aggTons');
  const heated = lots.filter((lot) => (lot.acTemperatureAvg ?? 0) > 0);

  // A run of two hours counts twice as much as a run of one hour. A run without a reading does not count.
  const meanOf = (of: readonly MixLot[], key: 'tonsPerHourAvg' | 'temperatureAvg' | 'acTemperatureAvg') => {
    const read = of.filter((lot) => isPresent(lot[key]));

    return safeDivide(
      sumBy(read, (lot) => (lot[key] ?? 0) * lot.durationHours),
      sumBy(read, 'durationHours'),
    );
  };

  return {
    hours,
    hoursMean: safeDivide(hours, lots.length),
    hoursMedian: medianWithZeros(lots.map((lot) => lot.durationHours)),
    hoursPerDay: safeDivide(hours, uniq(lots.map((lot) => lot.startOn)).length),
    transitionHours: sum(lots.map((lot, index) => calculateTransitionHours(lot, lots[index + 1]))),
    tons,
    tonsMean: safeDivide(tons, lots.length),
    tonsMedian: medianWithZeros(lots.map((lot) => lot.tons)),
    tonsPerHour: meanOf(lots, 'tonsPerHourAvg'),
    acTons,
    acShare: safeDivide(acTons, tons),
    aggTons,
    aggShare: safeDivide(aggTons, tons),
    temperature: meanOf(lots, 'temperatureAvg'),
    acTemperature: meanOf(heated, 'acTemperatureAvg'),
  };
}
