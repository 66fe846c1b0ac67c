import { useMeasure } from '@ui/layout/use-measure';
import { type ReactNode, useDeferredValue } from 'react';

/** The area inside the axes, in pixels. */
export interface Plot {
  width: number;
  height: number;
}

/** A value over time. */
export interface TimePoint {
  x: Date;
  y: number;
}

interface Props {
  label: string;
  height?: number;
  hasRightAxis?: boolean;
  /** Draws the marks. The coordinates begin in the corner of the plot. */
  children: (plot: Plot) => ReactNode;
}

const MARGIN = { top: 26, right: 26, bottom: 42, left: 44 };

// The width until the chart has been measured. Tests measure nothing.
const FALLBACK_WIDTH = 640;

/** An SVG that fills the available width, with room for axes around the plot. The page does not wait for its marks. */
export function Chart({ label, height = 320, hasRightAxis, children }: Props) {
  const [ref, measured] = useMeasure((element) => element.clientWidth);
  const isDrawn = useDeferredValue(true, false);
  const width = measured || FALLBACK_WIDTH;

  const plot = {
    width: Math.max(width - MARGIN.left - (hasRightAxis ? MARGIN.left : MARGIN.right), 0),
    height: height - MARGIN.top - MARGIN.bottom,
  };

  return (
    <figure ref={ref} aria-label={label} className="min-w-0">
      {/* A chart is not measured again for printing. Without this limit, a chart from a narrow column would grow on paper, with
          its letters. */}
      <svg
        viewBox={`0 0 ${width} ${height}`}
        style={{ maxWidth: width }}
        className="block w-full text-[11px] tabular-nums select-none"
      >
        <g transform={`translate(${MARGIN.left} ${MARGIN.top})`}>{isDrawn && children(plot)}</g>
      </svg>
    </figure>
  );
}
