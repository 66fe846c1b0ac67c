import { compact, isPresent, type Maybe } from '@lib/values/presence';
import { BottomAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend, type LegendItem } from '@ui/charts/chart-legend';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Dots, Line, Marker } from '@ui/charts/marks';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { valueScale } from '@ui/charts/scales';
import { EmptyState } from '@ui/states/empty-state';
import { scaleLinear } from 'd3-scale';
import { useState } from 'react';

interface Props {
  /** In hours, as is the median. */
  cycleTimes: Maybe<readonly number[]>;
  medianCycleTime: Maybe<number>;
}

const LEGEND: LegendItem[] = [
  { key: 'cycles', label: 'Cycle Time', color: 'blue' },
  { key: 'median', label: 'Median', color: 'green' },
];

const toMinutes = (hours: number) => Math.round(hours * 60);

/** Cycle times in their order, against their median. */
export function CycleTimeSequenceChart({ cycleTimes, medianCycleTime }: Props) {
  const [index, setIndex] = useState(-1);

  const points = (cycleTimes ?? []).map((hours, position) => ({ x: position + 1, y: toMinutes(hours) }));
  if (points.length === 0) return <EmptyState isCompact title="No cycle times yet" />;

  const median = isPresent(medianCycleTime) ? toMinutes(medianCycleTime) : undefined;
  const medianPoints = median === undefined ? [] : points.map(({ x }) => ({ x, y: median }));

  const pointed = points[index];
  const lines = compact([
    pointed && `#${pointed.x}`,
    pointed && `Cycle Time:${pointed.y} minutes`,
    median !== undefined && `Median:${median} minutes`,
  ]);

  function draw(plot: Plot) {
    const xScale = scaleLinear([1, points.length], [0, plot.width]).clamp(true);
    const yScale = valueScale(plot, [...points.map(({ y }) => y), median ?? 0]);
    const ticks = xScale.ticks(6).filter(Number.isInteger);

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="minutes" />
        <BottomAxis
          plot={plot}
          label="#"
          ticks={ticks.map((tick) => ({ x: xScale(tick), text: `${tick}` }))}
        />
        <Line {...{ xScale, yScale }} points={medianPoints} color="green" width={1.5} />
        <Line {...{ xScale, yScale, points }} color="blue" width={1.5} />
        <Dots {...{ xScale, yScale, points }} color="blue" />
        <PointerLayer
          {...{ plot, index }}
          label="Cycle"
          stops={points.map(({ x }) => xScale(x))}
          valueText={lines.join(', ')}
          onMove={(x) => setIndex(Math.round(xScale.invert(x)) - 1)}
          onLeave={() => setIndex(-1)}
        />

        {pointed && <Marker plot={plot} x={xScale(pointed.x)} y={yScale(pointed.y)} color="blue" />}
        {pointed && <ChartTooltip plot={plot} x={xScale(pointed.x)} lines={lines} />}
      </>
    );
  }

  return (
    <div>
      <Chart label="Cycle times in order" height={260}>
        {draw}
      </Chart>
      <ChartLegend items={LEGEND} />
    </div>
  );
}
