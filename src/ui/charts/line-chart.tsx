import { isValidIsoDate } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { clamp } from '@lib/numbers/arithmetic';
import { formatNumber, type NumberFormat } from '@lib/numbers/format-number';
import { compact, isPresent } from '@lib/values/presence';
import { line } from 'd3-shape';
import { useState } from 'react';
import { BottomAxis, ValueAxis } from './axes';
import { Chart, type Plot } from './chart';
import { ChartLegend } from './chart-legend';
import { ChartTooltip } from './chart-tooltip';
import { PointerLayer } from './pointer-layer';
import { valueScale } from './scales';

interface LineSeries {
  label: string;
  /** Any CSS colour. */
  color: string;
  /** One value for each label of the axis. A null leaves a gap. */
  values: readonly (number | null)[];
}

interface Props {
  label: string;
  /** The names along the axis. Days are formatted. */
  labels: readonly string[];
  series: readonly LineSeries[];
  xLabel?: string;
  /** The unit of the values: "tons". */
  yLabel: string;
  format?: NumberFormat;
}

const TICK_WIDTH = 64;
const MAX_LINES_READ_OUT = 8;

const nameOf = (label: string, pattern: string) =>
  isValidIsoDate(label) ? formatDay(label, pattern) : label;

/** Draws one line for each series. The line has a gap where a value is missing. */
export function LineChart({ label, labels, series, xLabel, yLabel, format }: Props) {
  const [index, setIndex] = useState(-1);
  const pointed = labels[index];

  const readOut = sortByDescending(
    series.filter(({ values }) => isPresent(values[index])),
    ({ values }) => values[index] ?? 0,
  );
  const lines =
    pointed === undefined
      ? undefined
      : [
          nameOf(pointed, 'll'),
          ...readOut
            .slice(0, MAX_LINES_READ_OUT)
            .map((each) => `${each.label}: ${formatNumber(each.values[index], format)}`),
          ...(readOut.length > MAX_LINES_READ_OUT ? [`and ${readOut.length - MAX_LINES_READ_OUT} more`] : []),
        ];

  function draw(plot: Plot) {
    const slot = plot.width / labels.length;
    const xOf = (position: number) => (position + 0.5) * slot;
    const values = compact(series.flatMap((each) => each.values));
    const yScale = valueScale(plot, values, Math.min(0, ...values));
    const step = Math.ceil(TICK_WIDTH / slot);

    const pathOf = line<number | null>()
      .defined((value) => value !== null)
      .x((_, position) => xOf(position))
      .y((value) => yScale(value ?? 0));

    return (
      <>
        {pointed !== undefined && (
          <rect x={index * slot} width={slot} height={plot.height} className="fill-hover" />
        )}
        <ValueAxis plot={plot} scale={yScale} label={yLabel} />
        {series.map((each) => (
          <g key={each.label} stroke={each.color} fill={each.color}>
            <path d={pathOf(each.values) ?? undefined} fill="none" strokeWidth={2} strokeLinejoin="round" />
            {each.values.map(
              (value, position) =>
                value !== null && <circle key={position} cx={xOf(position)} cy={yScale(value)} r={2.5} />,
            )}
          </g>
        ))}
        <BottomAxis
          plot={plot}
          label={xLabel}
          ticks={labels.flatMap((text, position) =>
            position % step === 0
              ? [{ x: xOf(position), text: nameOf(text, 'MMM D').slice(0, 12 * step) }]
              : [],
          )}
        />
        <PointerLayer
          {...{ plot, index }}
          label={xLabel ?? label}
          stops={labels.map((_, position) => xOf(position))}
          valueText={lines?.join(', ')}
          onMove={(x) => setIndex(clamp(Math.floor(x / slot), 0, labels.length - 1))}
          onLeave={() => setIndex(-1)}
        />
        {lines && <ChartTooltip plot={plot} x={xOf(index)} lines={lines} />}
      </>
    );
  }

  return (
    <div>
      <Chart label={label} height={280}>
        {draw}
      </Chart>
      {series.length > 1 && (
        <ChartLegend
          items={series.map(({ label: name, color }) => ({ key: name, label: name, fill: color }))}
        />
      )}
    </div>
  );
}
