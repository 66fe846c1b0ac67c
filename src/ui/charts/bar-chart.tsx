import { type ColorName, paletteColor } from '@lib/colors/palette';
import { clamp } from '@lib/numbers/arithmetic';
import { formatNumber, type NumberFormat } from '@lib/numbers/format-number';
import { MISSING, type Maybe } from '@lib/values/presence';
import { useState } from 'react';
import { BottomAxis, LETTER_WIDTH, ValueAxis } from './axes';
import { Chart, type Plot } from './chart';
import { ChartLegend } from './chart-legend';
import { ChartTooltip } from './chart-tooltip';
import { PointerLayer } from './pointer-layer';
import { valueScale } from './scales';

interface BarSeries<Item> {
  label: string;
  color: ColorName;
  /** Returns another colour for bars that should stand out, such as poor results. */
  colorOf?: (item: Item) => ColorName;
  value: (item: Item) => Maybe<number>;
}

interface Props<Item> {
  items: readonly Item[];
  nameOf: (item: Item) => string;
  /** What the items are, such as "Customer". */
  xLabel: string;
  /** The unit of the values: "tons". */
  yLabel: string;
  /** Every item has one bar for each series, side by side. */
  series: readonly BarSeries<Item>[];
  format?: NumberFormat;
  /** Returns further lines for the tooltip. */
  detailsOf?: (item: Item) => readonly string[];
}

const MAX_BAR_WIDTH = 44;
const MIN_NAME_WIDTH = 46;
const MAX_NAME_WIDTH = 92;

/** Compares a few things, or shows a figure day by day. The values must not be negative. */
export function BarChart<Item>({ items, nameOf, xLabel, yLabel, series, format, detailsOf }: Props<Item>) {
  const [index, setIndex] = useState(-1);
  const pointed = items[index];

  const lines = pointed && [
    nameOf(pointed),
    ...series.map(({ label, value }) => `${label}: ${formatNumber(value(pointed), format) || MISSING}`),
    ...(detailsOf?.(pointed) ?? []),
  ];

  function draw(plot: Plot) {
    const slot = plot.width / items.length;
    const middleOf = (position: number) => (position + 0.5) * slot;
    const barWidth = Math.min(MAX_BAR_WIDTH, (slot * 0.72) / series.length);
    const yScale = valueScale(
      plot,
      items.flatMap((item) => series.map(({ value }) => value(item) ?? 0)),
    );

    // If the names do not all fit, only every second or third one shows. So a short name is never cut.
    const longest = Math.max(...items.map((item) => nameOf(item).length + 2)) * LETTER_WIDTH;
    const nameWidth = slot < MIN_NAME_WIDTH ? clamp(longest, MIN_NAME_WIDTH, MAX_NAME_WIDTH) : MIN_NAME_WIDTH;
    const step = Math.ceil(nameWidth / slot);
    const ticks = items.flatMap((item, position) =>
      position % step === 0 ? { x: middleOf(position), text: shortened(nameOf(item), slot * step) } : [],
    );

    return (
      <>
        {pointed && <rect x={index * slot} width={slot} height={plot.height} className="fill-hover" />}
        <ValueAxis plot={plot} scale={yScale} label={yLabel} />

        {series.map(({ label, color, colorOf, value }, place) => (
          <g key={label} fill={paletteColor(color)}>
            {items.map((item, position) => {
              const top = yScale(Math.max(value(item) ?? 0, 0));
              const x = middleOf(position) + (place - series.length / 2) * barWidth;

              return (
                <rect
                  key={position}
                  x={x}
                  y={top}
                  width={barWidth * 0.94}
                  height={plot.height - top}
                  rx={2}
                  fill={colorOf && paletteColor(colorOf(item))}
                />
              );
            })}
          </g>
        ))}

        <BottomAxis plot={plot} label={xLabel} ticks={ticks} />
        <PointerLayer
          {...{ plot, index }}
          label={xLabel}
          stops={items.map((_, position) => middleOf(position))}
          valueText={lines ? lines.join(', ') : undefined}
          onMove={(x) => setIndex(clamp(Math.floor(x / slot), 0, items.length - 1))}
          onLeave={() => setIndex(-1)}
        />
        {lines && <ChartTooltip plot={plot} x={middleOf(index)} lines={lines} />}
      </>
    );
  }

  return (
    <div>
      <Chart label={`${series.map(({ label }) => label).join(' and ')} by ${xLabel}`} height={240}>
        {draw}
      </Chart>
      {series.length > 1 && (
        <ChartLegend items={series.map(({ label, color }) => ({ key: label, label, color }))} />
      )}
    </div>
  );
}

function shortened(name: string, width: number): string {
  const room = Math.floor(width / LETTER_WIDTH);

  return name.length > room ? `${name.slice(0, room - 1).trimEnd()}…` : name;
}
