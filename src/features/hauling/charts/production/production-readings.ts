import type { ColorName } from '@lib/colors/palette';
import { hoursBetween, startOfMinute } from '@lib/dates/instant';
import { timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { formatNumber } from '@lib/numbers/format-number';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import type { TimePoint } from '@ui/charts/chart';
import { nearest } from '@ui/charts/scales';
import { type ChartIncident, incidentRanges } from '../chart-incident';

interface TimeRange {
  start: Date;
  end: Date;
}

/** A plan's day. Every series is in time order, and its `y` is cumulative tons unless said otherwise. */
export interface Production {
  producedTons: readonly TimePoint[];
  /** The planned tons at the end of each segment. */
  segmentData: readonly (TimePoint &
    TimeRange & { datum?: { description?: Maybe<string>; isProductive: boolean } })[];
  /** The plan, counted from the first ticket. The nearest point is read, so give one every few minutes. */
  goalData: readonly TimePoint[];
  goalQuantity?: Maybe<number>;
  /** For each ticket after the first hour. `y` is the tons of the hour that ends at `x`. */
  productionRateData: readonly (TimePoint & { hourBeforeProduction: number })[];
  incidents: readonly ChartIncident[];
  /** The present time. Incidents that still go on are shown until then. */
  now?: Date;
  span: { startAt: Date };
  timeZoneId: Zone;
}

export interface Reading {
  label: string;
  value: string;
  color?: ColorName;
}

export const PRODUCTION_COLORS = {
  produced: 'green',
  goal: 'blue',
  goalQuantity: 'pink',
  segments: 'red',
  rate: 'yellow-dark',
  incident: 'orange',
} as const satisfies Record<string, ColorName>;

/** The points that the pointer follows: the tickets, or the segments until there is a ticket. */
export function followedPoints({ producedTons, segmentData }: Production): readonly TimePoint[] {
  return producedTons.length > 0 ? producedTons : segmentData;
}

/** The rows of the panel of values, for the point nearest to a time. */
export function readingsAt(production: Production, time: Date): Reading[] {
  const point = nearestIn(followedPoints(production), time);
  if (!point) return [];

  const hasTickets = production.producedTons.length > 0;
  const segment = rangeAt(production.segmentData, time);
  const { now = time } = production;
  // The plan until now at the latest. Otherwise, the tons so far would be compared with those planned for a later hour.
  const goal = hasTickets ? nearestIn(production.goalData, time < now ? time : now) : segment;
  const incident = rangeAt(incidentRanges(production.incidents, production.now), time)?.incident;

  return compact<Reading>([
    { label: 'Transaction At', value: timeOf(point.x, production.timeZoneId) },
    ...(hasTickets ? outputReadings(production, point) : []),
    {
      label: 'Planned Tons (from 1st transaction time)',
      value: goal ? tons(goal.y) : 'None',
      color: PRODUCTION_COLORS.goal,
    },
    ...(hasTickets ? performanceReadings(point.y, goal?.y) : []),
    {
      label: 'Active Incident',
      value: incident ? incidentText(incident) : 'None',
      color: PRODUCTION_COLORS.incident,
    },
    segment?.datum && {
      label: 'Active Segment',
      value: compact([
        segment.datum.description,
        segment.datum.isProductive ? 'Productive' : 'Unproductive',
      ]).join(': '),
      color: PRODUCTION_COLORS.segments,
    },
  ]);
}

function outputReadings({ span, productionRateData }: Production, point: TimePoint): Reading[] {
  const hours = hoursBetween(span.startAt, point.x);
  // The tickets of the first hour have no rate. With that of a later ticket, theirs would be negative.
  const hourBack = productionRateData.find(({ x }) => +x === +point.x)?.hourBeforeProduction;

  return [
    {
      label: 'Cumulative Rate',
      value: hours > 0 ? `${tons(point.y / hours)} per hour` : '-',
      color: PRODUCTION_COLORS.rate,
    },
    { label: 'Produced Tons', value: tons(point.y), color: PRODUCTION_COLORS.produced },
    {
      label: 'Produced Tons(1 hour back)',
      value: isPresent(hourBack) ? tons(hourBack) : '-',
      color: PRODUCTION_COLORS.produced,
    },
    {
      label: 'Instantaneous Rate',
      value: isPresent(hourBack) ? tons(point.y - hourBack) : '-',
      color: PRODUCTION_COLORS.rate,
    },
  ];
}

function performanceReadings(produced: number, planned: number | undefined): Reading[] {
  const signed = (value: number) => `${value >= 0 ? '+' : ''}${whole(value)}`;

  return [
    {
      label: 'Performance vs. Plan #',
      value: isPresent(planned) ? signed(produced - planned) : 'N/A',
      color: 'grey',
    },
    {
      label: 'Performance vs. Plan %',
      value: planned && planned > 0 ? `${signed(100 * (produced / planned - 1))}%` : 'N/A',
      color: 'grey',
    },
  ];
}

function incidentText({ kind, netImpactMinutes }: ChartIncident): string {
  const impact = isPresent(netImpactMinutes) && `${netImpactMinutes} minutes impact`;

  return compact([kind, impact]).join(' - ') || 'Still researching...';
}

function nearestIn<Point extends TimePoint>(points: readonly Point[], time: Date): Point | undefined {
  return nearest(points, time, ({ x }) => x);
}

function rangeAt<Range extends TimeRange>(ranges: readonly Range[], time: Date): Range | undefined {
  const minute = startOfMinute(time);

  return ranges.find(({ start, end }) => startOfMinute(start) <= minute && minute <= startOfMinute(end));
}

function whole(value: number): string {
  return formatNumber(value, { precision: 0 });
}

function tons(value: number): string {
  return `${whole(value)} tons`;
}
