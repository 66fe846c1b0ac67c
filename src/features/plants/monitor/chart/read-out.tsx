import type { Zone } from '@lib/dates/zone';
import { formatNumber } from '@lib/numbers/format-number';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import type { Plot } from '@ui/charts/chart';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { PointerLayer } from '@ui/charts/pointer-layer';
import type { ScaleTime } from 'd3-scale';
import { useState } from 'react';
import type { TonSeries } from './chart-series';
import { type TotalPoint, totalAt, valueAt } from './day-series';

interface Props {
  plot: Plot;
  label: string;
  xScale: ScaleTime<number, number>;
  series: readonly TonSeries[];
  statistics: readonly { label: string; unit: string; points: readonly TotalPoint[] }[];
  stops: readonly Date[];
  timeZoneId: Zone;
}

/** Shows the values at the pointer. It is a component of its own, so that a moving pointer redraws nothing else. */
export function ReadOut({ plot, label, xScale, series, statistics, stops, timeZoneId }: Props) {
  const formatInPlace = useFormatInPlace();
  const [time, setTime] = useState<Date>();
  const whole = (value: number) => formatNumber(value, { precision: 0 });

  const lines = time && [
    formatInPlace(time, 'h:mm A', timeZoneId),
    ...series.map((each) => `${each.label}: ${whole(totalAt(each.points, time))} tons`),
    ...statistics
      .filter(({ points }) => points.length > 0)
      .map(({ label: name, unit, points }) => `${name}: ${whole(valueAt(points, time))} ${unit}`),
  ];

  return (
    <>
      {time && (
        <line
          x1={xScale(time)}
          x2={xScale(time)}
          y2={plot.height}
          className="pointer-events-none stroke-ink-subtle opacity-50"
        />
      )}
      <PointerLayer
        plot={plot}
        label={`Time of day, ${label}`}
        stops={stops.map((stop) => xScale(stop))}
        index={time ? stops.findLastIndex((stop) => stop <= time) : -1}
        valueText={lines ? lines.join(', ') : undefined}
        onMove={(x) => setTime(xScale.invert(x))}
        onLeave={() => setTime(undefined)}
      />
      {lines && <ChartTooltip plot={plot} x={xScale(time)} lines={lines} />}
    </>
  );
}
