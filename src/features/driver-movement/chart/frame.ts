import { addMinutes, startOfMinute } from '@lib/dates/instant';
import { clamp } from '@lib/numbers/arithmetic';
import type { Plot } from '@ui/charts/chart';
import type { ScaleLinear, ScaleTime } from 'd3-scale';

/** The height of each row under the track: stops and drives, trips, time cards. */
export const ROW_HEIGHT = 30;

type PointerPosition = Pick<PointerEvent, 'clientX' | 'clientY'>;

/** The area and the scales that every layer draws with. */
export interface Frame {
  /** The track and the rows under it. */
  plot: Plot;
  xScale: ScaleTime<number, number>;
  /** Miles from the job site. */
  yScale: ScaleLinear<number, number>;
  /** The middle of a row under the track, counted from 0. */
  rowAt: (index: number) => number;
  /** Returns the position of a pointer in the plot. */
  pointOf: (event: PointerPosition) => { x: number; y: number };
  formatTime: (at: Date) => string;
}

/** Returns the position of a pointer, counted from the upper left corner of an element. */
export function pointWithin(element: Element | null, { clientX, clientY }: PointerPosition) {
  const { left = 0, top = 0 } = element?.getBoundingClientRect() ?? {};

  return { x: clientX - left, y: clientY - top };
}

/** To the nearest minute. */
export function calculateDateAt(x: number, xScale: Frame['xScale']): Date {
  return startOfMinute(addMinutes(xScale.invert(x), 0.5));
}

/** The left edge and the width of a range, as far as the plot shows it. */
export function spanOf({ xScale, plot }: Frame, { startAt, endAt }: { startAt: Date; endAt: Date }) {
  const [x, end] = [startAt, endAt].map((at) => clamp(xScale(at), 0, plot.width)) as [number, number];

  return { x, width: Math.max(end - x, end > 0 && x < plot.width ? 1 : 0) };
}
