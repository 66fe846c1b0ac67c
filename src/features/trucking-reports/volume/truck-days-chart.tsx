import { clamp } from '@lib/numbers/arithmetic';
import { BottomAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Line, Marker } from '@ui/charts/marks';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { scaleLinear } from 'd3-scale';
import { useState } from 'react';

const TICK_EVERY = 30;
const HEADROOM = 1.1;

/** Shows on how many days at least so many trucks worked: "30 days with 12 or more". `counts` starts with the busiest day. */
export function TruckDaysChart({ counts }: { counts: readonly number[] }) {
  const [index, setIndex] = useState(-1);
  const pointed = counts[index];
  const text = `${index + 1} ${index === 0 ? 'day' : 'days'} with ${pointed ?? ''} or more`;

  function draw(plot: Plot) {
    const slot = plot.width / (counts.length + 1);
    const xScale = (rank: number) => rank * slot;
    const yScale = scaleLinear([0, Math.max(1, counts[0] ?? 0) * HEADROOM], [plot.height, 0]);
    const ticks = Array.from({ length: Math.floor(counts.length / TICK_EVERY) + 1 }, (_, tick) => ({
      x: xScale(tick * TICK_EVERY),
      text: String(tick * TICK_EVERY),
    }));

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="driver days" />
        <Line points={counts.map((y, rank) => ({ x: rank + 1, y }))} {...{ xScale, yScale }} color="blue" />
        <BottomAxis plot={plot} label="Days, the busiest first" ticks={ticks} />
        {pointed !== undefined && (
          <Marker plot={plot} x={xScale(index + 1)} y={yScale(pointed)} color="blue" />
        )}
        <PointerLayer
          {...{ plot, index }}
          label="Days"
          stops={counts.map((_, rank) => xScale(rank + 1))}
          valueText={pointed === undefined ? undefined : text}
          onMove={(x) => setIndex(clamp(Math.round(x / slot) - 1, 0, counts.length - 1))}
          onLeave={() => setIndex(-1)}
        />
        {pointed !== undefined && <ChartTooltip plot={plot} x={xScale(index + 1)} lines={[text]} />}
      </>
    );
  }

  return <Chart label="Driver days of each day, the busiest first">{draw}</Chart>;
}
