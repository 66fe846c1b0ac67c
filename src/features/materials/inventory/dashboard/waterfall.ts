import { formatInZone } from '@lib/dates/format-in-zone';
import { hoursBetween, inZone } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { toNumber } from '@lib/numbers/parse-number';
import { compact, type Maybe } from '@lib/values/presence';
import type { StockMovement } from '@records/inventory/inventory-change';

interface Estimate {
  readonly estimatedAt: Maybe<Date>;
  readonly amountTons: Maybe<number>;
}

interface Forecast {
  readonly materialSiteId: Maybe<string>;
  readonly estimateAt: Maybe<Date>;
  readonly calculatedAt: Maybe<Date>;
  readonly details: readonly StockMovement[];
  readonly mostRecentInventoryEstimate: Maybe<Estimate>;
}

interface StockPoint {
  type: 'inventory-estimate' | 'inventory-change';
  tons: number;
  at: Date;
  movement?: StockMovement;
}

export interface StockBar {
  type: StockPoint['type'] | 'total';
  label: string;
  start: number;
  end: number;
  at?: Date;
  /** The start of the span in which the point lies. */
  spanAt?: Date;
  movement?: StockMovement;
}

/**
 * Returns the points of one site's chart: an estimate, and the movements of the one forecast that starts from it.
 *
 * Several forecasts repeat the same movements, so adding them up would double the stock. Of those that reach `since`, this takes
 * the one with the newest estimate. Among equals, one that reaches `until` wins.
 */
export function pointsOf(
  forecasts: readonly Forecast[],
  { since, until }: { since: Date; until: Date },
): StockPoint[] {
  const bestFirst = sortByDescending(
    forecasts.filter(({ calculatedAt }) => calculatedAt),
    ({ mostRecentInventoryEstimate: start }) => start?.estimatedAt,
    ({ estimateAt }) => !!estimateAt && estimateAt >= until,
    'calculatedAt',
  );
  const recent = bestFirst.find(({ estimateAt }) => estimateAt && estimateAt >= since);
  const estimate = (recent ?? bestFirst[0])?.mostRecentInventoryEstimate;

  const level = estimate?.estimatedAt && {
    type: 'inventory-estimate' as const,
    tons: Math.round(estimate.amountTons ?? 0),
    at: estimate.estimatedAt,
  };
  const movements = (recent?.details ?? []).map((movement) => ({
    type: 'inventory-change' as const,
    tons: toNumber(movement.amount_tons) ?? 0,
    at: new Date(movement.transaction_at),
    movement,
  }));

  return sortBy(compact([level, ...movements]), 'at');
}

/** Returns the span of `interval` hours in which a time lies. Spans are counted from midnight: "05/14 12 PM - 6 PM". */
export function spanOf(at: Date, interval: number, zone: Zone): { spanAt: Date; label: string } {
  const hour = inZone(at, zone).startOf('hour');
  const start = hour.minus({ hours: hour.hour % interval });
  const write = (time: typeof start, pattern: string) => formatInZone(time.toJSDate(), pattern, zone);

  return {
    spanAt: start.toJSDate(),
    label: `${write(start, 'MM/DD h A')} - ${write(start.plus({ hours: interval }), 'h A')}`,
  };
}

/**
 * Returns where a time belongs on the chart, counted in spans: 2.5 is the middle of the third span. Spans without bars take no
 * room.
 */
export function placeAmong(spanStarts: readonly Date[], time: Date, interval: number): number {
  const index = spanStarts.findLastIndex((start) => start <= time);
  const start = spanStarts[index];

  return start ? index + Math.min(hoursBetween(start, time) / interval, 1) : 0;
}

/** Returns a bar for each point, from the level before it to the level after it. The last bar is the total. */
export function waterfall(points: readonly StockPoint[], interval: number, zone: Zone): StockBar[] {
  let level = 0;

  const bars = points.map(({ tons, ...point }): StockBar => {
    const start = level;
    level += tons;
    return { ...point, ...spanOf(point.at, interval, zone), start, end: level };
  });

  return [...bars, { type: 'total', label: 'Total', start: 0, end: level }];
}

/** Leaves out the movements before `since`. The other bars keep their levels, which include the older movements. */
export function visibleBars(bars: readonly StockBar[], since: Date): StockBar[] {
  return bars.filter(({ type, at }) => type !== 'inventory-change' || !at || at >= since);
}

/** The top of the chart, a round figure that no level passes: 900 for 813, 4,000 for 3,450. */
export function roundedTop(levels: readonly number[]): number {
  const highest = Math.max(0, ...levels);
  if (highest === 0) return 1;

  const step = 10 ** Math.floor(Math.log10(highest));
  return step * Math.ceil(highest / step);
}
