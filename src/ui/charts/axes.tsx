import { formatInZone } from '@lib/dates/format-in-zone';
import { addMinutes, inZone } from '@lib/dates/instant';
import { TIME_FORMAT } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { formatNumber } from '@lib/numbers/format-number';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { type ScaleLinear, type ScaleTime, scaleUtc } from 'd3-scale';
import type { Plot } from './chart';

const MAX_TIME_TICKS = 8;
const TICK_SPACING = 72;

/** The average width of a letter on an axis, in pixels. */
export const LETTER_WIDTH = 6.5;

interface Tick {
  x: number;
  text: string;
}

/** Leaves out labels that would overlap the one before them. Pass the ticks from left to right. */
function readableTicks(ticks: readonly Tick[]): Tick[] {
  let end = -Infinity;

  return ticks.map(({ x, text }) => {
    const half = (text.length * LETTER_WIDTH) / 2;
    if (x - half < end) return { x, text: '' };

    end = x + half;
    return { x, text };
  });
}

interface BottomAxisProps {
  plot: Plot;
  ticks: readonly Tick[];
  label?: string;
  hasGrid?: boolean;
  tickSize?: number;
  tickPadding?: number;
}

export function BottomAxis({ plot, ticks, label, hasGrid, tickSize, tickPadding }: BottomAxisProps) {
  const length = tickSize || 1.5;

  return (
    <g aria-hidden transform={`translate(0 ${plot.height})`} textAnchor="middle" className="fill-ink-subtle">
      <line x2={plot.width} className="stroke-line-strong" />
      {readableTicks(ticks).map(({ x, text }) => (
        <g key={x} transform={`translate(${x} 0)`}>
          {hasGrid && <line y2={-plot.height} className="stroke-line" />}
          <line y2={length} className="stroke-line-strong" />
          <text y={length + (tickPadding || 0.5)} dy="1.3em">
            {text}
          </text>
        </g>
      ))}
      <text x={plot.width / 2} y={37} className="font-medium">
        {label}
      </text>
    </g>
  );
}

/** Returns evenly spaced times on full hours of this time zone. The scale's own ticks follow the device's clock. */
function timesOnClock([start = new Date(0), end = start]: Date[], zone: Zone, count: number): Date[] {
  const clockAt = (time: Date) => addMinutes(time, inZone(time, zone).offset);
  const readings = scaleUtc()
    .domain([clockAt(start), clockAt(end)])
    .ticks(count);
  const times = readings.map((reading) =>
    inZone(reading, 'utc').setZone(zone, { keepLocalTime: true }).toJSDate(),
  );

  // Leave out the hour that the clocks skip in spring. It would stand at the place of the next one.
  return times.filter((time, index) => Number(clockAt(time)) === Number(readings[index]));
}

interface TimeAxisProps extends Omit<BottomAxisProps, 'ticks'> {
  xScale: ScaleTime<number, number>;
  timeZoneId: Zone;
  timeAxisTicks?: readonly Date[];
  pattern?: string;
}

export function ChartTimeAxis({
  xScale,
  timeZoneId,
  timeAxisTicks,
  pattern = TIME_FORMAT,
  ...axis
}: TimeAxisProps) {
  const formatInPlace = useFormatInPlace();
  const room = Math.min(MAX_TIME_TICKS, Math.max(2, Math.floor(axis.plot.width / TICK_SPACING)));

  // The scale may return more times than it was asked for.
  const offered = timesOnClock(xScale.domain(), timeZoneId, room);
  const step = Math.ceil(offered.length / room);
  const times = timeAxisTicks ?? offered.filter((_, index) => index % step === 0);

  // If this is not the reader's time zone, the first label names it for all of them.
  const ticks = times.map((time, index) => ({
    x: xScale(time),
    text: index === 0 ? formatInPlace(time, pattern, timeZoneId) : formatInZone(time, pattern, timeZoneId),
  }));

  return <BottomAxis {...axis} ticks={ticks} />;
}

interface ValueAxisProps {
  plot: Plot;
  scale: ScaleLinear<number, number>;
  label: string;
  /** Only the axis on the left draws grid lines. */
  side?: 'left' | 'right';
}

export function ValueAxis({ plot, scale, label, side = 'left' }: ValueAxisProps) {
  const isLeft = side === 'left';
  const ticks = scale.ticks(5);

  // The margin has room for "1,000" and "100k", but not for "100,000".
  const isInThousands = Math.max(...ticks) >= 10_000;

  return (
    <g aria-hidden className="fill-ink-subtle">
      <text
        x={isLeft ? -40 : plot.width + 40}
        y={-14}
        textAnchor={isLeft ? 'start' : 'end'}
        className="font-medium"
      >
        {label}
      </text>
      {ticks.map((tick) => (
        <g key={tick} transform={`translate(0 ${scale(tick)})`}>
          {isLeft && <line x2={plot.width} className="stroke-line" />}
          <text x={isLeft ? -8 : plot.width + 8} dy="0.32em" textAnchor={isLeft ? 'end' : 'start'}>
            {formatNumber(isInThousands ? tick / 1000 : tick, { format: '0,0.[0]' })}
            {isInThousands && tick !== 0 && 'k'}
          </text>
        </g>
      ))}
    </g>
  );
}
