import { valueAt } from '@features/plants/monitor/chart/day-series';
import type { ColorName } from '@lib/colors/palette';
import type { Zone } from '@lib/dates/zone';
import { formatNumber } from '@lib/numbers/format-number';
import { compact } from '@lib/values/presence';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import type { MaterialSiteMixLot } from '@records/plant-readings/material-site-mix-lot';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend } from '@ui/charts/chart-legend';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Band, Line } from '@ui/charts/marks';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { timeScale, valueScale } from '@ui/charts/scales';
import { useState } from 'react';
import { lotName } from './mix-lot-table';

export interface ReadingSeries {
  key: string;
  label: string;
  isTemperature: boolean;
  points: readonly { x: Date; y: number }[];
}

interface Props {
  series: readonly ReadingSeries[];
  lots: readonly MaterialSiteMixLot[];
  timeZoneId: Zone;
}

const SERIES_COLORS: readonly ColorName[] = ['blue', 'green', 'orange', 'purple', 'teal', 'pink'];

/**
 * Draws the plant's readings over the day. Behind them, areas show its mix runs. A click on a measure in the legend makes its line
 * thicker.
 */
export function ReadingChart({ series, lots, timeZoneId }: Props) {
  const formatInPlace = useFormatInPlace();
  const [time, setTime] = useState<Date>();
  const [pickedKey, setPickedKey] = useState<string>();
  // The user may have hidden the measure since. Then no line stands out.
  const highlightedKey = series.find(({ key }) => key === pickedKey)?.key;
  const times = series[0]?.points.map(({ x }) => x) ?? [];
  const colorOf = (index: number) => SERIES_COLORS[index % SERIES_COLORS.length] ?? 'grey';
  const hasTemperature = series.some(({ isTemperature }) => isTemperature);

  const run = time && lots.find(({ startAt, endAt }) => startAt && endAt && startAt <= time && time <= endAt);
  const lines = time && [
    formatInPlace(time, 'h:mm A', timeZoneId),
    ...series.map(
      ({ label, points }) => `${label}: ${formatNumber(valueAt(points, time), { precision: 0 })}`,
    ),
    ...(run ? [lotName(run)] : []),
  ];

  const draw = (plot: Plot) => {
    const xScale = timeScale(plot, times).clamp(true);
    const scaleOf = (wanted: boolean) => {
      const values = series.flatMap(({ isTemperature, points }) =>
        isTemperature === wanted ? points.map(({ y }) => y) : [],
      );
      return valueScale(plot, values, Math.min(0, ...values));
    };
    const [tonScale, temperatureScale] = [scaleOf(false), scaleOf(true)];

    return (
      <>
        {compact(
          lots.map(({ id, startAt, endAt }) => (startAt && endAt ? { id, startAt, endAt } : null)),
        ).map(({ id, startAt, endAt }) => (
          <Band
            key={id}
            plot={plot}
            x={xScale(startAt)}
            width={xScale(endAt) - xScale(startAt)}
            color="grey"
            stroke="none"
          />
        ))}
        <ValueAxis plot={plot} scale={tonScale} label="Tons, tons/h" />
        {hasTemperature && <ValueAxis plot={plot} scale={temperatureScale} label="°F" side="right" />}
        <ChartTimeAxis {...{ plot, xScale, timeZoneId }} pattern="h:mm A" />
        {series.map(({ key, points, isTemperature }, index) => (
          <Line
            key={key}
            {...{ xScale, points }}
            yScale={isTemperature ? temperatureScale : tonScale}
            color={colorOf(index)}
            width={key === highlightedKey ? 5 : undefined}
            isDashed={key === 'inventory'}
          />
        ))}
        <PointerLayer
          plot={plot}
          label="Time of day"
          stops={times.map((each) => xScale(each))}
          index={time ? times.findLastIndex((each) => each <= time) : -1}
          valueText={lines ? lines.join(', ') : undefined}
          onMove={(x) => setTime(xScale.invert(x))}
          onLeave={() => setTime(undefined)}
        />
        {lines && <ChartTooltip plot={plot} x={xScale(time)} lines={lines} />}
      </>
    );
  };

  return (
    <div>
      <Chart label="Readings over the day" hasRightAxis={hasTemperature}>
        {draw}
      </Chart>
      <ChartLegend
        items={series.map(({ key, label }, index) => ({ key, label, color: colorOf(index) }))}
        isOn={(key) => !highlightedKey || key === highlightedKey}
        onPick={(key) => setPickedKey(key === highlightedKey ? undefined : key)}
      />
      <ChartLegend items={[{ key: 'runs', label: 'Mix runs', color: 'grey' }]} />
    </div>
  );
}
