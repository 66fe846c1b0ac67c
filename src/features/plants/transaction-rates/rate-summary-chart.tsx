import type { ColorName } from '@lib/colors/palette';
import { paletteColor } from '@lib/colors/palette';
import { clamp } from '@lib/numbers/arithmetic';
import { formatNumber, formatPercentage } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import type { MaterialTransactionRateSummary } from '@records/ticket-summaries/material-transaction-rate-summary';
import { BottomAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend } from '@ui/charts/chart-legend';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Line } from '@ui/charts/marks';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { valueScale } from '@ui/charts/scales';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const SERIES = [
  { key: 'max', label: 'Largest', color: 'red', read: (hour) => hour.max },
  { key: 'meanSelling', label: 'Mean when selling', color: 'blue', read: (hour) => hour.sparseMean },
  { key: 'meanAll', label: 'Mean of all days', color: 'teal', read: (hour) => hour.totalMean },
] as const satisfies readonly {
  key: string;
  label: string;
  color: ColorName;
  read: (hour: MaterialTransactionRateSummary['statisticsByHour'][number]) => number;
}[];

const SELLING: { key: string; label: string; color: ColorName } = {
  key: 'sellingPct',
  label: 'Selling %',
  color: 'yellow-dark',
};

/** Draws how fast the plant sells at each hour of the day. Two lines mark the rates that it can reach. */
export const RateSummaryChart = observer(function RateSummaryChart({
  summary,
}: {
  summary: MaterialTransactionRateSummary;
}) {
  const [index, setIndex] = useState(-1);
  const hours = summary.statisticsByHour;
  const pointed = hours[index];

  const mean = toNumber(summary.sparseDescriptiveStatistics?.mean) ?? 0;
  const deviation = toNumber(summary.sparseDescriptiveStatistics?.standard_deviation) ?? 0;
  const capacities = [
    { label: 'effective max (3σ)', value: mean + 3 * deviation, color: 'red' },
    { label: 'practical capacity (2σ)', value: mean + 2 * deviation, color: 'pink' },
  ] as const;

  const lines = pointed && [
    `${pointed.hour}:00`,
    ...SERIES.map(({ label, read }) => `${label}: ${whole(read(pointed))} tons/hr`),
    `Sold on ${formatPercentage(pointed.sellingPct)} of days`,
  ];

  const draw = (plot: Plot) => {
    const slot = plot.width / hours.length;
    const xScale = (hour: number) => (hour + 0.5) * slot;
    const yScale = valueScale(plot, [
      ...hours.map(({ max }) => max),
      ...capacities.map(({ value }) => value),
    ]);
    const percentScale = valueScale(plot, [100]);
    const step = slot < 14 ? 4 : slot < 18 ? 2 : 1;

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="Tons / Hour" />
        <ValueAxis plot={plot} scale={percentScale} label="Selling %" side="right" />
        <BottomAxis
          plot={plot}
          label="Hour"
          ticks={hours
            .filter(({ hour }) => hour % step === 0)
            .map(({ hour }) => ({ x: xScale(hour), text: String(hour) }))}
        />

        <g fill={paletteColor(SELLING.color)} opacity={0.25}>
          {hours.map(({ hour, sellingPct }) => (
            <rect
              key={hour}
              x={xScale(hour) - slot * 0.4}
              width={slot * 0.8}
              y={percentScale(100 * sellingPct)}
              height={plot.height - percentScale(100 * sellingPct)}
            />
          ))}
        </g>
        {SERIES.map(({ key, color, read }) => (
          <Line
            key={key}
            {...{ xScale, yScale, color }}
            points={hours.map((each) => ({ x: each.hour, y: read(each) }))}
          />
        ))}
        {capacities.map(({ label, value, color }) => (
          <g key={label}>
            <line
              x1={xScale(0)}
              x2={xScale(hours.length - 1)}
              y1={yScale(value)}
              y2={yScale(value)}
              stroke={paletteColor(color)}
              strokeWidth={2}
              strokeDasharray="10 10"
            />
            <text x={xScale(0)} y={yScale(value) - 4} fill={paletteColor(color)}>
              {`${label} ${whole(value)} tons/hr`}
            </text>
          </g>
        ))}

        <PointerLayer
          {...{ plot, index }}
          label="Hour of the day"
          stops={hours.map(({ hour }) => xScale(hour))}
          valueText={lines ? lines.join(', ') : undefined}
          onMove={(x) => setIndex(clamp(Math.floor(x / slot), 0, hours.length - 1))}
          onLeave={() => setIndex(-1)}
        />
        {lines && <ChartTooltip plot={plot} x={xScale(index)} lines={lines} />}
      </>
    );
  };

  return (
    <div>
      <Chart label="Tons sold by hour of the day" height={360} hasRightAxis>
        {draw}
      </Chart>
      <ChartLegend items={[...SERIES, SELLING]} />
    </div>
  );
});

function whole(value: number): string {
  return formatNumber(value, { precision: 0 });
}
