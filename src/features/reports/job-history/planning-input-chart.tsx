import { formatDay } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import type { SummaryRow } from '@records/summaries/summary-table';
import { BottomAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend } from '@ui/charts/chart-legend';
import { jobSymbolLetter, jobSymbolPath } from '@ui/charts/job-symbols';
import { scaleLinear } from 'd3-scale';
import type { PlanningInput } from './past-plans';
import { PlanLink } from './plan-link';

interface Props {
  plans: readonly PlanningInput[];
  rowOf: (planId: string) => SummaryRow | undefined;
  colorOf: (planner: string) => string;
}

const LEAST_REACH = 50;

/** A shape for each job and a colour for each planner; the larger, the more tons were planned. */
export function PlanningInputChart({ plans, rowOf, colorOf }: Props) {
  const jobNumbers = uniq(plans.map(({ jobNumber }) => jobNumber));
  const planners = uniq(plans.map(({ planner }) => planner));

  function draw(plot: Plot) {
    const reachOf = (key: 'cycleTimeDelta' | 'productionRateDelta') =>
      Math.max(LEAST_REACH, ...plans.map((plan) => Math.abs(plan[key]))) * 1.05;
    const [xReach, yReach] = [reachOf('cycleTimeDelta'), reachOf('productionRateDelta')];
    const x = scaleLinear([-xReach, xReach], [0, plot.width]);
    const y = scaleLinear([-yReach, yReach], [plot.height, 0]);

    return (
      <>
        <ValueAxis plot={plot} scale={y} label="production rate against plan, %" />
        <BottomAxis
          plot={plot}
          label="cycle time against plan, %"
          ticks={x.ticks(6).map((tick) => ({ x: x(tick), text: `${tick}` }))}
        />
        <line x1={x(0)} x2={x(0)} y2={plot.height} className="stroke-line-strong" />
        {plans.map((plan) => (
          <PlanLink key={plan.id} row={rowOf(plan.id)} label={`Open ${plan.name}`}>
            <g
              transform={`translate(${x(plan.cycleTimeDelta)} ${y(plan.productionRateDelta)})`}
              fill={colorOf(plan.planner)}
            >
              <path d={jobSymbolPath(plan, jobNumbers)} fillOpacity={0.75} />
              <text x={7} y={4}>
                {jobSymbolLetter(plan, jobNumbers)}
              </text>
              <title>
                {[
                  `${plan.name}, ${formatDay(plan.startOn)}`,
                  plan.planner,
                  `Cycle: ${plan.actualCycleTime} minutes, ${plan.plannedCycleTime} planned`,
                  `Rate: ${plan.actualProductionRate} tons an hour, ${plan.plannedProductionRate} planned`,
                ].join('\n')}
              </title>
            </g>
          </PlanLink>
        ))}
      </>
    );
  }

  return (
    <div>
      <Chart label="Planned and actual cycle times and rates" height={380}>
        {draw}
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
