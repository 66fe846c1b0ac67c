import { addMinutes, addHours, startOfMinute } from '@lib/dates/instant';

export interface ProducedLoad {
  at: Date;
  tons: number;
}

export interface ProductionPoint {
  time: Date;
  /** The tons up to the end of this minute. */
  producedTons: number;
  minuteTons: number;
}

const minuteOf = (instant: Date) => startOfMinute(instant).getTime();

/** Returns a point for each minute from the first load to the last. Sort the loads by time first. */
export function minuteWiseProduction(loads: readonly ProducedLoad[]): ProductionPoint[] | undefined {
  const [first, last] = [loads[0], loads.at(-1)];
  if (!first || !last) return undefined;

  const times = [startOfMinute(first.at)];
  for (let time = first.at; minuteOf(time) <= minuteOf(last.at); time = addMinutes(time, 1)) times.push(time);

  const tonsByMinute = new Map<number, number>();
  for (const { at, tons } of loads)
    tonsByMinute.set(minuteOf(at), (tonsByMinute.get(minuteOf(at)) ?? 0) + tons);

  let producedTons = 0;

  return times.map((time, index) => {
    // The first two points are in the same minute, so only the first one gets its loads.
    const minuteTons = index === 1 ? 0 : (tonsByMinute.get(minuteOf(time)) ?? 0);
    producedTons += minuteTons;

    return { time, producedTons, minuteTons };
  });
}

/** Returns the tons of each full hour that ends before production does. */
export function hourlyProductionRate(
  points: readonly ProductionPoint[],
  { startAt, productionEndAt }: { startAt: Date; productionEndAt: Date },
): { time: Date; rate: number }[] {
  const producedByMinute = new Map(points.map(({ time, producedTons }) => [minuteOf(time), producedTons]));
  const producedAt = (time: Date) => producedByMinute.get(minuteOf(time)) ?? 0;
  const rates = [];

  for (let time = addHours(startAt, 1); time < productionEndAt; time = addHours(time, 1)) {
    rates.push({ time, rate: producedAt(time) - producedAt(addHours(time, -1)) });
  }

  return rates;
}
