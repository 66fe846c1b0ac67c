import { paletteColor } from '@lib/colors/palette';
import type { Zone } from '@lib/dates/zone';
import { formatNumber } from '@lib/numbers/format-number';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { ChartTimeAxis } from '@ui/charts/axes';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { useMeasure } from '@ui/layout/use-measure';
import { scaleTime } from 'd3-scale';
import { useState } from 'react';
import { type Surplus, surplusSegments, timeUnderPointer } from './surplus-segments';

const BAND_HEIGHT = 20;
const AXIS_HEIGHT = 22;
const FALLBACK_WIDTH = 320;
const KEYBOARD_STOPS = 48;

interface Props {
  title: string;
  startAt: Date;
  endAt: Date;
  timeZoneId: Zone;
  balances: readonly Surplus[];
}

/**
 * Draws a band along the plan's hours: red where trucks are lacking, blue where trucks would wait. The more trucks, the darker.
 */
export function SurplusChart({ title, startAt, endAt, timeZoneId, balances }: Props) {
  const formatInPlace = useFormatInPlace();
  const [ref, measured] = useMeasure((element) => element.clientWidth);
  const [share, setShare] = useState<number>();

  const plot = { width: measured || FALLBACK_WIDTH, height: BAND_HEIGHT };
  const xScale = scaleTime([startAt, endAt], [plot.width * 0.01, plot.width * 0.99]).clamp(true);
  const segments = surplusSegments(balances);
  const extreme = Math.max(...segments.map((segment) => Math.abs(segment.practicalSurplus))) || 1;

  const mouseAt = share === undefined ? undefined : timeUnderPointer(startAt, endAt, share);
  const surplus = mouseAt && segments.findLast((segment) => segment.startAt <= mouseAt)?.practicalSurplus;
  const readOut =
    mouseAt &&
    formatInPlace(mouseAt, 'h:mm A', timeZoneId) +
      (surplus
        ? `: ${formatNumber(Math.abs(surplus), { format: '0.[0]' })} ${surplus > 0 ? 'over' : 'short'}`
        : '');

  return (
    <figure className="min-w-0">
      <figcaption className="mb-1.5 flex justify-between gap-3 text-xs text-ink-muted print:justify-start">
        <span className="font-medium text-ink">{title}</span>
        {readOut ?? 'Red is short, blue is over'}
      </figcaption>

      {/* Leaves room at both ends, because the times below are wider than the band. */}
      <div ref={ref} className="mx-5">
        <svg
          viewBox={`0 0 ${plot.width} ${BAND_HEIGHT + AXIS_HEIGHT}`}
          // Prints at the same width as on the screen. Otherwise the letters would grow with the chart.
          style={{ maxWidth: plot.width }}
          className="block w-full overflow-visible text-[11px] tabular-nums select-none"
        >
          {segments.map((segment) => (
            <rect
              key={segment.startAt.getTime()}
              x={xScale(segment.startAt)}
              width={Math.max(xScale(segment.endAt ?? endAt) - xScale(segment.startAt), 0)}
              height={BAND_HEIGHT}
              fill={paletteColor(segment.practicalSurplus < 0 ? 'red' : 'blue')}
              fillOpacity={Math.abs(segment.practicalSurplus) / extreme}
            />
          ))}
          <ChartTimeAxis {...{ plot, xScale, timeZoneId }} pattern="h:mm A" tickSize={1} tickPadding={0.5} />
          <PointerLayer
            plot={plot}
            label="Truck surplus over time"
            stops={Array.from(
              { length: KEYBOARD_STOPS + 1 },
              (_, index) => (index / KEYBOARD_STOPS) * plot.width,
            )}
            index={share === undefined ? -1 : Math.round(share * KEYBOARD_STOPS)}
            valueText={readOut}
            onMove={(x) => setShare(x / plot.width)}
            onLeave={() => setShare(undefined)}
          />
        </svg>
      </div>
    </figure>
  );
}
