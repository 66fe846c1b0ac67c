import { type ColorName, paletteColor } from '@lib/colors/palette';
import { curveBundle, curveLinear, line } from 'd3-shape';
import type { ComponentProps, ReactNode } from 'react';
import type { Plot } from './chart';

interface SeriesProps<X> {
  points: readonly { x: X; y: number }[];
  xScale: (x: X) => number;
  yScale: (y: number) => number;
  color: ColorName;
}

interface LineProps<X> extends SeriesProps<X> {
  width?: number;
  isDashed?: boolean;
  /** Rounds the corners of the line, which then only passes near its points. */
  isSmooth?: boolean;
}

const straightLine = line().curve(curveLinear);
const smoothLine = line().curve(curveBundle.beta(1));

export function Line<X>(props: LineProps<X>) {
  const { points, xScale, yScale, color, width = 2, isDashed, isSmooth } = props;
  const draw = isSmooth ? smoothLine : straightLine;

  return (
    <path
      d={draw(points.map(({ x, y }) => [xScale(x), yScale(y)])) ?? undefined}
      fill="none"
      stroke={paletteColor(color)}
      strokeWidth={width}
      strokeDasharray={isDashed ? '4 4' : undefined}
      strokeLinejoin="round"
      strokeLinecap="round"
    />
  );
}

export function Dots<X>({ points, xScale, yScale, color, radius = 3 }: SeriesProps<X> & { radius?: number }) {
  return (
    <g stroke={paletteColor(color)} strokeWidth={1.5} className="pointer-events-none fill-surface">
      {points.map(({ x, y }, index) => (
        <circle key={index} cx={xScale(x)} cy={yScale(y)} r={radius} />
      ))}
    </g>
  );
}

interface BandProps extends Omit<ComponentProps<'rect'>, 'color'> {
  plot: Plot;
  x: number;
  width: number;
  color: ColorName;
}

/** Shades a period over the full height of the plot. */
export function Band({ plot, x, width, color, ...attributes }: BandProps) {
  const left = Math.max(x, 0);
  const right = Math.min(x + width, plot.width);
  if (right <= left) return null;

  return (
    <rect
      x={left}
      width={right - left}
      height={plot.height}
      fill={paletteColor(color)}
      fillOpacity={0.12}
      stroke={paletteColor(color)}
      strokeOpacity={0.5}
      {...attributes}
    />
  );
}

/** Marks the point that the user has selected, with a line and a dot. */
export function Marker({ plot, x, y, color }: { plot: Plot; x: number; y: number; color: ColorName }) {
  return (
    <g className="pointer-events-none">
      <line x1={x} x2={x} y2={plot.height} strokeDasharray="3 3" className="stroke-ink-subtle" />
      <circle cx={x} cy={y} r={5} fill={paletteColor(color)} strokeWidth={2} className="stroke-surface" />
    </g>
  );
}

interface BarRowProps {
  height: number;
  /** The position of the bar's row, counted from 1 at the top. All rows have the same height. */
  barSequenceFromTop?: number;
  children: ReactNode;
}

export function ChartBarRow({ height, barSequenceFromTop = 2, children }: BarRowProps) {
  return <g transform={`translate(0 ${(barSequenceFromTop - 1) * Math.trunc(height)})`}>{children}</g>;
}
