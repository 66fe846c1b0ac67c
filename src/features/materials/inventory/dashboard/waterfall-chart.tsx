import { paletteColor } from '@lib/colors/palette';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { BottomAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend } from '@ui/charts/chart-legend';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { nearest, valueScale } from '@ui/charts/scales';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { placeAmong, roundedTop, type StockBar } from './waterfall';

const SLOT_PX = 130;
const LANE_PX = 7;

interface Props {
  label: string;
  bars: readonly StockBar[];
  /** The length of a span in hours. */
  interval: number;
  /** The times when the trucks of the selected bar are on the road. */
  journeys: readonly { id: string; startAt: Date; endAt: Date }[];
  onPick: (bar: StockBar) => void;
}

/**
 * Draws a bar for each movement of a stock: blue if the level rises, red if it falls. Above the bars are the times of the trucks.
 */
export const WaterfallChart = observer(function WaterfallChart(props: Props) {
  const { label, bars, interval, journeys, onPick } = props;
  const [index, setIndex] = useState(-1);
  const hoveredBar = bars[index];
  const spans = uniq(bars.map((bar) => bar.label));
  const spanStarts = uniqBy(bars, 'label').flatMap(({ spanAt }) => spanAt ?? []);

  const draw = (plot: Plot) => {
    const levels = bars.flatMap(({ start, end }) => [start, end]);
    const yScale = valueScale(plot, levels, Math.min(0, ...levels));
    yScale.domain([yScale.domain()[0] ?? 0, roundedTop(levels)]);
    const spanWidth = plot.width / spans.length;
    const places = bars.map((bar) => {
      const ofSpan = bars.filter((each) => each.label === bar.label);
      const width = (spanWidth * 0.8) / ofSpan.length;

      return { x: spanWidth * (spans.indexOf(bar.label) + 0.1) + width * ofSpan.indexOf(bar), width };
    });
    const middles = places.map(({ x, width }) => x + width / 2);
    const lines = hoveredBar && readOut(hoveredBar);

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="Tons" />
        <BottomAxis
          plot={plot}
          ticks={spans.map((text, place) => ({ x: spanWidth * (place + 0.5), text }))}
        />
        {bars.map(({ start, end }, place) => (
          <rect
            key={place}
            x={places[place]?.x}
            width={Math.max((places[place]?.width ?? 0) - 1, 1)}
            y={yScale(Math.max(start, end))}
            height={Math.max(Math.abs(yScale(start) - yScale(end)), 1)}
            fill={paletteColor(end < start ? 'red' : 'blue')}
            opacity={index === -1 || index === place ? 1 : 0.5}
          />
        ))}
        {journeys.map(({ id, startAt, endAt }, lane) => {
          const [x1, x2] = [startAt, endAt].map((time) => spanWidth * placeAmong(spanStarts, time, interval));

          return (
            <line
              key={id}
              {...{ x1, x2 }}
              y1={(lane + 0.5) * LANE_PX}
              y2={(lane + 0.5) * LANE_PX}
              stroke={paletteColor('orange')}
              strokeWidth={4}
              strokeLinecap="round"
            />
          );
        })}
        <PointerLayer
          {...{ plot, index }}
          label={`Movements: ${label}`}
          stops={middles}
          valueText={lines?.join(', ')}
          onMove={(x) => setIndex(middles.indexOf(nearest(middles, x, (middle) => middle) ?? 0))}
          onLeave={() => setIndex(-1)}
          onPick={() => hoveredBar && onPick(hoveredBar)}
        />
        {lines && <ChartTooltip plot={plot} x={middles[index] ?? 0} lines={lines} />}
      </>
    );
  };

  return (
    <div className="overflow-x-auto">
      <div style={{ minWidth: spans.length * SLOT_PX }}>
        <Chart label={label}>{draw}</Chart>
      </div>
      {journeys.length > 0 && (
        <ChartLegend items={[{ key: 'trucks', label: 'Trucks on the road', color: 'orange' }]} />
      )}
    </div>
  );
});

function readOut({ type, label, start, end }: StockBar): string[] {
  const write = (tons: number) => `${formatNumber(tons, { precision: 0 })} tons`;
  if (type === 'total') return ['Total', write(end)];

  return [
    label,
    type === 'inventory-estimate' ? 'Estimated' : `Moved: ${write(end - start)}`,
    `Then: ${write(end)}`,
  ];
}
