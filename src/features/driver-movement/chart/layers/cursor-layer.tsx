import { minutesOf, readingAt, type TimeRange } from '@features/driver-movement/tracks/track';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { clamp } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { compact } from '@lib/values/presence';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Band, Marker } from '@ui/charts/marks';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, type PointerEvent, useRef } from 'react';
import type { ChartTrips } from '../editing/chart-trips';
import { calculateDateAt, spanOf } from '../frame';
import type { MovementChartState } from '../movement-chart-state';
import { DRAG_THRESHOLD } from './time-handle';
import { TRACK_COLORS, describeStretch, type LayerProps } from './track-layer';

const ARROW_KEY_STEPS = 100;

const between = (one: Date, other: Date): TimeRange =>
  one < other ? { startAt: one, endAt: other } : { startAt: other, endAt: one };

function readOut(chart: MovementChartState, formatTime: (at: Date) => string) {
  const at = chart.cursor?.at;
  const reading = at && readingAt(chart.track, at);
  if (!at || !reading) return undefined;

  const { miles, stretch } = reading;
  const sample = chart.isCursorOverPath ? chart.sampleNearest(at) : undefined;
  const lines = compact([
    formatTime(at),
    stretch
      ? `${describeStretch(stretch, chart)}, ${formatHoursMinutes(minutesOf(stretch))}`
      : 'Not recorded',
    `${formatNumber(miles, { precision: 1 })} mi from the job site`,
    sample && `${sample.lat.toFixed(4)}, ${sample.lng.toFixed(4)}`,
  ]);

  return { at, miles, lines };
}

interface CursorLayerProps extends LayerProps {
  onClick: (at: Date) => void;
  onMarkStart: () => void;
}

/**
 * Lets the user pick a time with a click or Enter, and a range with a drag or Shift and an arrow key. It lies under the other
 * layers.
 */
export const CursorLayer = observer(function CursorLayer({
  chart,
  frame,
  onClick,
  onMarkStart,
}: CursorLayerProps) {
  const { plot, xScale, yScale, pointOf } = frame;
  const anchor = useRef<{ at: Date; x: number; isDrag: boolean } | null>(null);
  const timeAt = (x: number) => calculateDateAt(clamp(x, 0, plot.width), xScale);
  const stepWidth = plot.width / ARROW_KEY_STEPS;

  function press(event: PointerEvent) {
    const { x } = pointOf(event);
    if (event.button !== 0 || !(event.target instanceof Element)) return;

    event.target.setPointerCapture(event.pointerId);
    anchor.current = { at: timeAt(x), x, isDrag: false };
  }

  function move(event: PointerEvent) {
    const { x, y } = pointOf(event);
    chart.cursor = { at: timeAt(x), miles: yScale.invert(y) };
    if (!anchor.current) return;

    anchor.current.isDrag ||= Math.abs(x - anchor.current.x) >= DRAG_THRESHOLD;
    if (!anchor.current.isDrag) return;

    onMarkStart();
    chart.markedRange = between(anchor.current.at, timeAt(x));
  }

  function release(isCancelled: boolean) {
    const pressed = anchor.current;
    anchor.current = null;

    if (pressed?.isDrag && chart.markedRange) chart.mark(chart.markedRange);
    else if (pressed && !isCancelled) onClick(pressed.at);
  }

  // The slider handles the key first and moves `chart.cursor`. This constant still has the time from before the key press.
  const { cursor } = chart;
  function pressKey({ key, shiftKey }: KeyboardEvent) {
    if (!cursor || !chart.cursor) return;
    if (key === 'Enter') onClick(cursor.at);
    if (!shiftKey || cursor === chart.cursor) return;

    const { startAt, endAt } = chart.markedRange ?? {};
    const isAt = (end: Date | undefined) => Number(end) === Number(cursor.at);
    const from = (isAt(endAt) && startAt) || (isAt(startAt) && endAt) || cursor.at;
    onMarkStart();
    chart.mark(between(from, chart.cursor.at));
  }

  return (
    <g
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={() => release(false)}
      onPointerCancel={() => release(true)}
      onClick={(event) => event.stopPropagation()}
      onKeyDown={pressKey}
    >
      <PointerLayer
        plot={plot}
        label="Time"
        stops={Array.from({ length: ARROW_KEY_STEPS + 1 }, (_, index) => index * stepWidth)}
        index={cursor ? Math.round(xScale(cursor.at) / stepWidth) : -1}
        valueText={readOut(chart, frame.formatTime)?.lines.join(', ')}
        onMove={(x) => (chart.cursor = { at: xScale.invert(x) })}
        onLeave={() => (chart.cursor = null)}
      />
    </g>
  );
});

export const MarkedRangeLayer = observer(function MarkedRangeLayer(
  props: LayerProps & { trips: ChartTrips },
) {
  const { chart, frame, trips } = props;
  const range = trips.selectedTrip?.range ?? chart.markedRange;
  if (range === chart.zoomedRange) return null;

  return (
    range && <Band plot={frame.plot} {...spanOf(frame, range)} color="blue" className="pointer-events-none" />
  );
});

export const ReadOutLayer = observer(function ReadOutLayer({ chart, frame }: LayerProps) {
  const { plot, xScale, yScale } = frame;
  const reading = readOut(chart, frame.formatTime);
  if (!reading) return null;

  return (
    <>
      <Marker plot={plot} x={xScale(reading.at)} y={yScale(reading.miles)} color={TRACK_COLORS.track} />
      <ChartTooltip plot={plot} x={xScale(reading.at)} lines={reading.lines} />
    </>
  );
});
