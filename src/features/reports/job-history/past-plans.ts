import { roundTo } from '@lib/numbers/arithmetic';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';

interface PastPlan {
  id: string;
  startOn: string;
  /** The plan's number and name: "#12 - Elm Street". */
  name: string;
  jobNumber: string;
  planner: string;
}

export interface PlanningInput extends PastPlan {
  /** The cycle times are in minutes. */
  plannedCycleTime: number;
  actualCycleTime: number;
  /** How far the actual cycle time was from the planned one, in percent. The other deltas are in percent, too. */
  cycleTimeDelta: number;
  /** The rates are in tons an hour. */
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

/** Returns the figures of some columns. If one of them is blank, this returns undefined. */
function figuresOf(row: SummaryRow, columns: readonly string[]): number[] | undefined {
  const figures = columns.flatMap((column) => figureIn(row, column) ?? []);
  return figures.length === columns.length ? figures : undefined;
}

/** Compares the planned cycle times and production rates with the actual ones. A plan that lacks a figure is left out. */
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

/** Compares the planned tons and hours with the actual ones. */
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
