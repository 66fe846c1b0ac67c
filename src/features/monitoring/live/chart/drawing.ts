import type { Plot } from '@ui/charts/chart';
import type { ScaleLinear, ScaleTime } from 'd3-scale';
import type { ChartState } from './chart-state';

/** The scales and sizes that all layers of the chart share. Both vertical scales take tons. */
export interface Drawing {
  chart: ChartState;
  plot: Plot;
  xScale: ScaleTime<number, number>;
  tonsScale: (tons: number) => number;
  rateScale: ScaleLinear<number, number>;
  formatTime: (at: Date) => string;
}
