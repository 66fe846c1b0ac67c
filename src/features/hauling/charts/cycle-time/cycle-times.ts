import type { ColorName } from '@lib/colors/palette';
import { addMinutes, MS_PER_MINUTE, wholeMinutesBetween } from '@lib/dates/instant';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import type { ChartIncident } from '../chart-incident';

/** A round trip: `x` is the time of its end, and `y` its minutes. */
export interface CyclePoint {
  x: Date;
  y: number;
  trailer?: Maybe<string>;
  driverName?: Maybe<string>;
}

const STEP = 15 * MS_PER_MINUTE;

/** The quarters of an hour that enclose the times. */
export function timeGrid(times: readonly Date[]): Date[] {
  const first = Math.floor(Math.min(...times.map(Number)) / STEP);
  const last = Math.max(Math.ceil(Math.max(...times.map(Number)) / STEP), first + 1);

  return Array.from({ length: last - first + 1 }, (_, index) => new Date((first + index) * STEP));
}

/** A bar is as wide as the time that its incident cost, up to the next step of the grid or to the grid's end. */
export function barEnd(start: Date, minutes: number, grid: readonly Date[]): Date {
  const end = addMinutes(start, minutes);

  return grid.find((time) => wholeMinutesBetween(end, time) >= 0) ?? grid.at(-1) ?? end;
}

export function incidentColor({ kind }: ChartIncident): ColorName {
  return kind === 'trucking' ? 'pink' : 'red';
}

function markerLabel(edge: 'START' | 'END', minutes: Maybe<number>, label: string): string | undefined {
  return isPresent(minutes) ? `${edge}: ${label}: ${minutes.toFixed(1)}  mins` : undefined;
}

/** The tooltip of a point; the day's first and last are marked as its start and end. */
export function cycleLines(point: CyclePoint, points: readonly CyclePoint[], time: string): string[] {
  const edge = (point === points[0] && 'START') || (point === points.at(-1) && 'END');

  return compact([
    time,
    point.trailer && `Trailer #${point.trailer}`,
    point.driverName && `Driver: ${point.driverName}`,
    edge ? markerLabel(edge, point.y, 'Cycle Time') : `Cycle Time: ${Math.round(point.y)} minutes`,
  ]);
}
