import { uniq } from '@lib/lists/uniq';
import { BottomAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend } from '@ui/charts/chart-legend';
import { scaleLinear } from 'd3-scale';

export interface ScoredPlan {
  name: string;
  planner: string;
  /** The difference between the planned and the actual tons, in percent. */
  tonsDelta: number;
  productionHrsDelta: number;
}

/**
 * The scores, worst first. The chart draws them in this order, so that the smaller areas lie on top. Both the tons and the hours
 * must be within `limit` percent.
 */
const SCORES = [
  { score: 2, limit: 25, color: 'hsl(30, 100%, 80%)' },
  { score: 3, limit: 20, color: 'hsl(60, 100%, 80%)' },
  { score: 4, limit: 15, color: 'hsl(90, 100%, 80%)' },
  { score: 5, limit: 10, color: 'hsl(120, 100%, 80%)' },
];

function scoreOf({ tonsDelta, productionHrsDelta }: ScoredPlan): number {
  const miss = Math.max(Math.abs(tonsDelta), Math.abs(productionHrsDelta));

  return SCORES.findLast(({ limit }) => miss <= limit)?.score ?? 1;
}

/** Returns a function for the colour of a planner. Pass the same planners to two charts, and they use the same colours. */
export function plannerColors(planners: readonly string[]): (planner: string) => string {
  return (planner) => `hsl(${(360 * planners.indexOf(planner)) / planners.length}, 80%, 42%)`;
}

interface Props {
  plans: readonly ScoredPlan[];
  colorOf: (planner: string) => string;
}

/** Draws a point for each past plan. Its place shows how far the actual hours and tons were from the planned ones. */
export function PlannerScoresChart({ plans, colorOf }: Props) {
  const reachOf = (key: 'tonsDelta' | 'productionHrsDelta') =>
    Math.max(50, ...plans.map((plan) => Math.abs(plan[key])));

  function draw(plot: Plot) {
    const [xReach, yReach] = [reachOf('productionHrsDelta'), reachOf('tonsDelta')];
    const x = scaleLinear([-xReach, xReach], [0, plot.width]);
    const y = scaleLinear([-yReach, yReach], [plot.height, 0]);

    return (
      <>
        {SCORES.map(({ score, limit, color }) => (
          <rect
            key={score}
            x={x(-limit)}
            y={y(limit)}
            width={x(limit) - x(-limit)}
            height={y(-limit) - y(limit)}
            fill={color}
          />
        ))}
        <ValueAxis plot={plot} scale={y} label="tons against plan, %" />
        <BottomAxis
          plot={plot}
          label="production hours against plan, %"
          ticks={x.ticks(6).map((tick) => ({ x: x(tick), text: `${tick}` }))}
        />
        {plans.map((plan) => (
          <circle
            key={plan.name}
            cx={x(plan.productionHrsDelta)}
            cy={y(plan.tonsDelta)}
            r={4}
            fill={colorOf(plan.planner)}
          >
            <title>{`${plan.name}, ${plan.planner}: score ${scoreOf(plan)}`}</title>
          </circle>
        ))}
      </>
    );
  }

  const legend = [
    ...uniq(plans.map(({ planner }) => planner)).map((planner) => ({
      label: planner || 'Not set',
      fill: colorOf(planner),
    })),
    ...SCORES.toReversed().map(({ score, limit, color }) => ({
      label: `Score ${score}: within ${limit}%`,
      fill: color,
    })),
  ];

  return (
    <div>
      <Chart label="Planner scores" height={420}>
        {draw}
      </Chart>
      <ChartLegend items={legend.map((item) => ({ key: item.label, ...item }))} />
    </div>
  );
}
