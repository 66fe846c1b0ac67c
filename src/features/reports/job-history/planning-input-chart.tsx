import { jobSymbols } from '@features/hauling/charts/job-symbols';
import { formatDay } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import type { SummaryRow } from '@records/summaries/summary-table';
import { BottomAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend } from '@ui/charts/chart-legend';
import { scaleLinear } from 'd3-scale';
import { useMemo, useState } from 'react';
import type { PlanningInput } from './past-plans';
import { PlanLink } from './plan-link';

interface Props {
  plans: readonly PlanningInput[];
  rowOf: (planId: string) => SummaryRow | undefined;
  colorOf: (planner: string) => string;
}

/** With a smaller margin, plans that are all close to their goals would look far apart. */
const LEAST_MARGIN_PERCENT = 5;

/** Returns the smallest and the largest value of an axis. The goal always lies on the axis. */
function rangeOf(deltas: readonly number[]): [number, number] {
  const [least, greatest] = [Math.min(0, ...deltas), Math.max(0, ...deltas)];
  const room = Math.max(LEAST_MARGIN_PERCENT, (greatest - least) * 0.08);

  return [least - room, greatest + room];
}

/**
 * Draws a point for each plan. Its shape stands for the job and its colour for the planner. The more tons were planned, the
 * larger it is.
 */
export function PlanningInputChart({ plans, rowOf, colorOf }: Props) {
  const planners = uniq(plans.map(({ planner }) => planner));

  return (
    <div>
      <Chart label="Planned and actual cycle times and rates" height={380}>
        {(plot) => <PlanPoints {...{ plot, plans, rowOf, colorOf }} />}
      </Chart>
      <ChartLegend
        items={planners.map((planner) => ({
          key: planner,
          label: planner || 'Not set',
          fill: colorOf(planner),
        }))}
      />
    </div>
  );
}

/**
 * Draws the points. There may be thousands, so only the point under the pointer is a link. Keyboard users find all plans in the
 * table below.
 */
function PlanPoints({ plot, plans, rowOf, colorOf }: Props & { plot: Plot }) {
  const { width, height } = plot;
  const [pointed, setPointed] = useState<PlanningInput>();

  // `useMemo` keeps the points while the pointer moves. Otherwise each move would draw all of them again.
  const { x, y, shapeOf, shapes } = useMemo(() => {
    const { pathOf, letterOf } = jobSymbols(uniq(plans.map(({ jobNumber }) => jobNumber)));
    const xScale = scaleLinear(rangeOf(plans.map((plan) => plan.cycleTimeDelta)), [0, width]);
    const yScale = scaleLinear(rangeOf(plans.map((plan) => plan.productionRateDelta)), [height, 0]);

    const draw = (plan: PlanningInput) => (
      <g
        key={plan.id}
        transform={`translate(${xScale(plan.cycleTimeDelta)} ${yScale(plan.productionRateDelta)})`}
        fill={colorOf(plan.planner)}
        onPointerEnter={() => setPointed(plan)}
      >
        <path d={pathOf(plan)} fillOpacity={0.75} />
        <text x={7} y={4}>
          {letterOf(plan)}
        </text>
      </g>
    );

    return { x: xScale, y: yScale, shapeOf: draw, shapes: plans.map(draw) };
  }, [plans, colorOf, width, height]);

  return (
    <>
      <ValueAxis plot={plot} scale={y} label="production rate against plan, %" />
      <BottomAxis
        plot={plot}
        label="cycle time against plan, %"
        ticks={x.ticks(6).map((tick) => ({ x: x(tick), text: `${tick}` }))}
      />
      <line x1={x(0)} x2={x(0)} y2={height} className="stroke-line-strong" />
      {shapes}
      {pointed && (
        <PlanLink row={rowOf(pointed.id)} label={`Open ${pointed.name}`}>
          {shapeOf(pointed)}
          <title>
            {[
              `${pointed.name}, ${formatDay(pointed.startOn)}`,
              pointed.planner,
              `Cycle: ${pointed.actualCycleTime} minutes, ${pointed.plannedCycleTime} planned`,
              `Rate: ${pointed.actualProductionRate} tons an hour, ${pointed.plannedProductionRate} planned`,
            ].join('\n')}
          </title>
        </PlanLink>
      )}
    </>
  );
}
