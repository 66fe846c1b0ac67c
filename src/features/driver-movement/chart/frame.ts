import { addMinutes, startOfMinute } from '@lib/dates/instant';
import { clamp } from '@lib/numbers/arithmetic';
import type { Plot } from '@ui/charts/chart';
import type { ScaleLinear, ScaleTime } from 'd3-scale';

/** The height of each row below the track. These rows are for stops and drives, trips, and time cards. */
export const ROW_HEIGHT = 30;

type PointerPosition = Pick<PointerEvent, 'clientX' | 'clientY'>;

/** The area and the scales that all layers of the chart share. */
export interface Frame {
  /** The area of the track and of the rows below it. */
  plot: Plot;
  xScale: ScaleTime<number, number>;
  /** Turns miles from the job site into a position. */
  yScale: ScaleLinear<number, number>;
  /** Returns the middle of a row below the track. The first row has the index 0. */
  rowAt: (index: number) => number;
  /** Returns the position of the pointer within the plot. */
  pointOf: (event: PointerPosition) => { x: number; y: number };
  formatTime: (at: Date) => string;
}

/** Returns the position of the pointer, measured from the upper left corner of an element. */
export function pointWithin(element: Element | null, { clientX, clientY }: PointerPosition) {
  const { left = 0, top = 0 } = element?.getBoundingClientRect() ?? {};

  return { x: clientX - left, y: clientY - top };
}

/** Returns the time at a position, to the nearest minute. */
export function calculateDateAt(x: number, xScale: Frame['xScale']): Date {
  return startOfMinute(addMinutes(xScale.invert(x), 0.5));
}

/** Returns the left edge and the width of a time range. Anything outside the plot is cut off. */
export function spanOf({ xScale, plot }: Frame, { startAt, endAt }: { startAt: Date; endAt: Date }) {
  const [x, end] = [startAt, endAt].map((at) => clamp(xScale(at), 0, plot.width)) as [number, number];

  return { x, width: Math.max(end - x, end > 0 && x < plot.width ? 1 : 0) };
}
