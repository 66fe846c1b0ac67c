import { type Frame, pointWithin } from '@features/driver-movement/chart/frame';
import { Grip, TimeHandle } from '@features/driver-movement/chart/layers/time-handle';
import { encloses } from '@features/driver-movement/tracks/track';
import { incidentRanges } from '@features/hauling/charts/chart-incident';
import { paletteColor } from '@lib/colors/palette';
import { FadingMarks } from '@ui/charts/fading-marks';
import { Band } from '@ui/charts/marks';
import { area } from 'd3-shape';
import { observer } from 'mobx-react-lite';
import { type PointerEvent, useRef } from 'react';
import type { Drawing } from './drawing';
import { moved, rangeOfDetected } from './marked-range';

/** Otherwise, the user would not see an incident during which nothing was produced. */
const LEAST_HEIGHT_TONS_PER_HOUR = 2;

const EDGES = [
  ['startAt', 'Start of the range'],
  ['endAt', 'End of the range'],
] as const;

/** Shades the incidents. A new one comes from the time of the last load. */
export const IncidentsLayer = observer(function IncidentsLayer({ chart, plot, xScale }: Drawing) {
  const { plan, monitor } = chart.props;

  return (
    <FadingMarks>
      {incidentRanges(plan.listedIncidents).map(({ incident, start, end }) => (
        <Band
          key={incident.id}
          plot={plot}
          x={xScale(start)}
          width={Math.max(2, xScale(end) - xScale(start))}
          color="red"
          fillOpacity={incident === monitor.selectedIncident ? 0.3 : 0.08}
          className="pointer-events-none"
          data-animated-start-pixel={xScale(plan.lastRefreshedAt)}
        />
      ))}
    </FadingMarks>
  );
});

/** Shades the slow periods that the server has detected. */
export const DetectedLayer = observer(function DetectedLayer({ chart, plot, xScale, rateScale }: Drawing) {
  const { plan, monitor, preventRangeSelection } = chart.props;
  const rates = plan.actualProductionData;
  const edgeAt = (x: Date) => ({
    x,
    y: (rates.findLast((point) => point.x <= x) ?? rates[0])?.y || LEAST_HEIGHT_TONS_PER_HOUR,
  });
  const shape = area<{ x: Date; y: number }>(
    ({ x }) => xScale(x),
    plot.height,
    ({ y }) => rateScale(y),
  );

  const marks = monitor.detectedIncidents.map((detected) => {
    const range = rangeOfDetected(detected, plan.lastRefreshedAt);
    const points = [
      edgeAt(range.startAt),
      ...rates.filter(({ x }) => encloses(range, x)),
      edgeAt(range.endAt),
    ];

    // Keyboard users pick the same incident from the list below the chart.
    return (
      <path
        key={detected.start_at}
        aria-hidden
        d={shape(points) ?? undefined}
        fill={paletteColor('orange')}
        fillOpacity={0.25}
        className={preventRangeSelection ? undefined : 'cursor-pointer'}
        onClick={preventRangeSelection ? undefined : () => (chart.selectedRange = range)}
        data-animated-start-pixel={xScale(plan.lastRefreshedAt)}
      />
    );
  });

  return <FadingMarks>{marks}</FadingMarks>;
});

export const RangeLayer = observer(function RangeLayer({ chart, plot, xScale, formatTime }: Drawing) {
  const origin = useRef<SVGRectElement>(null);
  const lastX = useRef<number | null>(null);
  const range = chart.selectedRange;
  if (!range) return null;

  const pointOf: Frame['pointOf'] = (event) => pointWithin(origin.current, event);

  function grab({ currentTarget, pointerId, clientX }: PointerEvent) {
    currentTarget.setPointerCapture(pointerId);
    lastX.current = clientX;
  }

  function drag({ clientX }: PointerEvent) {
    if (lastX.current === null || !chart.selectedRange) return;

    const msPerPixel = (+chart.axis.endAt - +chart.axis.startAt) / plot.width;
    chart.selectedRange = moved(chart.selectedRange, (clientX - lastX.current) * msPerPixel, chart.axis);
    lastX.current = clientX;
  }

  return (
    <>
      <rect ref={origin} {...plot} fill="none" className="pointer-events-none" />
      <Band
        plot={plot}
        x={xScale(range.startAt)}
        width={xScale(range.endAt) - xScale(range.startAt)}
        color="blue"
        className="cursor-grab touch-none"
        onPointerDown={grab}
        onPointerMove={drag}
        onLostPointerCapture={() => (lastX.current = null)}
      />
      {EDGES.map(([edge, label]) => (
        <TimeHandle
          key={edge}
          frame={{ xScale, pointOf, formatTime }}
          label={label}
          at={range[edge]}
          y={plot.height / 2}
          isMoved={chart.isDragging}
          onMove={(at) => chart.resizeTo(edge, at)}
          onDrop={chart.endGesture}
          onCancel={chart.endGesture}
        >
          <Grip color={paletteColor('blue')} />
        </TimeHandle>
      ))}
    </>
  );
});
