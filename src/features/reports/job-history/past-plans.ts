import { roundTo } from '@lib/numbers/arithmetic';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';

interface PastPlan {
  id: string;
  startOn: string;
  /** "#12 - Elm Street" */
  name: string;
  jobNumber: string;
  planner: string;
}

export interface PlanningInput extends PastPlan {
  /** In minutes. */
  plannedCycleTime: number;
  actualCycleTime: number;
  /** How far it missed, in percent, like the other deltas. */
  cycleTimeDelta: number;
  /** In tons an hour. */
  plannedProductionRate: number;
  actualProductionRate: number;
  productionRateDelta: number;
  plannedTons: number;
  producedTons: number;
}

export interface Production extends PastPlan {
  plannedTons: number;
  actualTons: number;
  tonsDelta: number;
  plannedProductionHrs: number;
  actualProductionHrs: number;
  productionHrsDelta: number;
}

const deltaOf = (actual: number, planned: number) => (100 * (actual - planned)) / planned;

function pastPlanOf(row: SummaryRow): PastPlan | undefined {
  const [id, jobNumber] = [nameOrBlank(row.plan), nameIn(row, 'job_number')];
  if (!id || !jobNumber) return undefined;

  return {
    id,
    startOn: nameIn(row, 'date'),
    name: `#${id} - ${nameIn(row, 'job_name')}`,
    jobNumber,
    planner: nameIn(row, 'planner'),
  };
}

const nameOrBlank = (cell: SummaryRow[string]) => String(cell ?? '');

/** The figures of some columns, or nothing when one is blank. */
function figuresOf(row: SummaryRow, columns: readonly string[]): number[] | undefined {
  const figures = columns.flatMap((column) => figureIn(row, column) ?? []);
  return figures.length === columns.length ? figures : undefined;
}

/** How the planned cycle times and rates compare with those of the day. A row that lacks a figure has no point. */
export function planningInputs(rows: readonly SummaryRow[]): PlanningInput[] {
  return rows.flatMap((row) => {
    const plan = pastPlanOf(row);
    const figures = figuresOf(row, [
      'cycle_minutes_decile_avg',
      'segment_net_productive_cycle_minutes_min_avg',
      'production_hours_sum',
      'tons_sum',
      'goal_tons_sum',
      'goal_production_hours_sum',
    ]);
    if (!plan || !figures) return [];

    const [actualCycle = 0, plannedCycle = 0, hours = 0, tons = 0, goalTons = 0, goalHours = 0] = figures;
    const [actualRate, plannedRate] = [tons / hours, goalTons / goalHours];
    const cycleTimeDelta = deltaOf(actualCycle, plannedCycle);
    const productionRateDelta = deltaOf(actualRate, plannedRate);
    if (![cycleTimeDelta, actualRate, plannedRate, productionRateDelta].every(Number.isFinite)) return [];

    return {
      ...plan,
      plannedCycleTime: Math.round(plannedCycle),
      actualCycleTime: Math.round(actualCycle),
      cycleTimeDelta,
      plannedProductionRate: Math.round(plannedRate),
      actualProductionRate: Math.round(actualRate),
      productionRateDelta,
      plannedTons: goalTons,
      producedTons: tons,
    };
  });
}

/** How the planned tons and hours compare with those of the day. */
export function productions(rows: readonly SummaryRow[]): Production[] {
  return rows.flatMap((row) => {
    const plan = pastPlanOf(row);
    const figures = figuresOf(row, [
      'goal_tons_sum',
      'tons_sum',
      'production_hours_sum',
      'goal_production_hours_avg',
    ]);
    if (!plan || !figures) return [];

    const [goalTons = 0, tons = 0, hours = 0, goalHours = 0] = figures;
    const [tonsDelta, productionHrsDelta] = [deltaOf(tons, goalTons), deltaOf(hours, goalHours)];
    if (![tonsDelta, productionHrsDelta].every(Number.isFinite)) return [];

    return {
      ...plan,
      plannedTons: roundTo(goalTons, 2),
      actualTons: roundTo(tons, 2),
      tonsDelta,
      plannedProductionHrs: roundTo(goalHours, 2),
      actualProductionHrs: roundTo(hours, 2),
      productionHrsDelta,
    };
  });
}
