import { clamp } from '@lib/numbers/arithmetic';
import { BottomAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { scaleLinear } from 'd3-scale';
import { line } from 'd3-shape';
import { useState } from 'react';

const LABEL_WIDTH = 66;

interface Props {
  name: string;
  /** Any CSS colour: the branch's own. */
  color: string;
  points: readonly { label: string; percent: number }[];
}

/** One branch's tracked share, from last month to yesterday. */
export function BranchTrend({ name, color, points }: Props) {
  const [index, setIndex] = useState(-1);
  const pointed = points[index];
  const text = pointed && `${pointed.label}: ${pointed.percent}%`;

  function draw(plot: Plot) {
    const slot = plot.width / points.length;
    const middleOf = (place: number) => (place + 0.5) * slot;
    const yScale = scaleLinear([0, 100], [plot.height, 0]);
    const step = Math.ceil(LABEL_WIDTH / slot);

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="% tracked" />
        <path
          d={line()(points.map(({ percent }, place) => [middleOf(place), yScale(percent)])) ?? undefined}
          fill="none"
          stroke={color}
          strokeWidth={2}
        />
        {points.map(({ label, percent }, place) => (
          <circle key={label} cx={middleOf(place)} cy={yScale(percent)} r={3} fill={color} />
        ))}
        <BottomAxis
          plot={plot}
          ticks={points.flatMap(({ label }, place) =>
            place % step === 0 ? { x: middleOf(place), text: label } : [],
          )}
        />
        <PointerLayer
          {...{ plot, index }}
          label={name}
          stops={points.map((_, place) => middleOf(place))}
          valueText={text}
          onMove={(x) => setIndex(clamp(Math.floor(x / slot), 0, points.length - 1))}
          onLeave={() => setIndex(-1)}
        />
        {text && <ChartTooltip plot={plot} x={middleOf(index)} lines={[text]} />}
      </>
    );
  }

  return (
    <Chart label={`Tracked share of ${name}`} height={220}>
      {draw}
    </Chart>
  );
}
