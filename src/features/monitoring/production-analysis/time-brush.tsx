import { type Frame, pointWithin } from '@features/driver-movement/chart/frame';
import { Grip, TimeHandle } from '@features/driver-movement/chart/layers/time-handle';
import type { TimeRange } from '@features/driver-movement/tracks/track';
import { paletteColor } from '@lib/colors/palette';
import { earliest, latest } from '@lib/dates/compare-dates';
import type { Plot } from '@ui/charts/chart';
import { Band } from '@ui/charts/marks';
import type { ScaleTime } from 'd3-scale';
import { type PointerEvent, useRef, useState } from 'react';

interface Props {
  plot: Plot;
  xScale: ScaleTime<number, number>;
  range: TimeRange;
  formatTime: (at: Date) => string;
  /** Called with null after a click without a drag, which clears the selection. */
  onChange: (range: TimeRange | null) => void;
}

/** Selects a range of time. The user drags across the chart, or moves the ends with the pointer or the arrow keys. */
export function TimeBrush({ plot, xScale, range, formatTime, onChange }: Props) {
  const origin = useRef<SVGRectElement>(null);
  const drawnFrom = useRef<{ at: Date; x: number; isDrag: boolean } | null>(null);
  const [moving, setMoving] = useState<'startAt' | 'endAt' | null>(null);
  const [first = range.startAt, last = range.endAt] = xScale.domain();

  const pointOf: Frame['pointOf'] = (event) => pointWithin(origin.current, event);

  function startDrawing(event: PointerEvent) {
    const { x } = pointOf(event);
    event.currentTarget.setPointerCapture(event.pointerId);
    drawnFrom.current = { at: xScale.invert(x), x, isDrag: false };
  }

  function draw(event: PointerEvent) {
    const from = drawnFrom.current;
    const { x } = pointOf(event);
    if (!from || (!from.isDrag && Math.abs(x - from.x) < 4)) return;

    from.isDrag = true;
    onChange(ordered(from.at, xScale.invert(x)));
  }

  function endDrawing() {
    if (drawnFrom.current && !drawnFrom.current.isDrag) onChange(null);
    drawnFrom.current = null;
  }

  const within = (at: Date) => earliest([latest([at, first]), last]) ?? at;

  return (
    <>
      <rect
        ref={origin}
        {...plot}
        fill="transparent"
        className="cursor-crosshair touch-pan-y"
        onPointerDown={startDrawing}
        onPointerMove={draw}
        onPointerUp={endDrawing}
        onPointerCancel={() => (drawnFrom.current = null)}
      />
      <Band
        plot={plot}
        x={xScale(range.startAt)}
        width={xScale(range.endAt) - xScale(range.startAt)}
        color="blue"
        className="pointer-events-none"
      />
      {(['startAt', 'endAt'] as const).map((edge) => (
        <TimeHandle
          key={edge}
          frame={{ xScale, pointOf, formatTime }}
          label={edge === 'startAt' ? 'Start of the selection' : 'End of the selection'}
          at={range[edge]}
          y={plot.height / 2}
          isMoved={moving === edge}
          onMove={(at) => {
            setMoving(edge);
            const other = edge === 'startAt' ? range.endAt : range.startAt;
            const isCrossed = edge === 'startAt' ? at > other : at < other;
            onChange({ ...range, [edge]: isCrossed ? other : within(at) });
          }}
          onDrop={() => setMoving(null)}
          onCancel={() => setMoving(null)}
        >
          <Grip color={paletteColor('blue')} />
        </TimeHandle>
      ))}
    </>
  );
}

const ordered = (a: Date, b: Date): TimeRange =>
  a <= b ? { startAt: a, endAt: b } : { startAt: b, endAt: a };
