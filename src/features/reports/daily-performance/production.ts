import { sumBy } from '@lib/numbers/statistics';
import { figureIn, type SummaryRow } from '@records/summaries/summary-table';

/** Whether a plan is to make some tons. False if it is counted in another unit, such as loads. */
export const hasGoal = (row: SummaryRow) => (figureIn(row, 'goal_tons_sum') ?? 0) > 0;

/**
 * Compares the production of some plans with their goal. A ratio is null if the goal is 0. The comparisons leave out the plans
 * without a goal, because their tons would count towards the goals of the others.
 */
export function productionOf(rows: readonly SummaryRow[]) {
  const withGoal = rows.filter(hasGoal);
  const sum = (column: string, of = rows) => sumBy(of, (row) => figureIn(row, column));
  const [tons, goalTons] = [sum('tons_sum'), sum('goal_tons_sum')];
  const [hours, goalHours] = [sum('production_hours_sum'), sum('goal_production_hours_sum')];

  return {
    tons,
    goalTons,
    hours,
    goalHours,
    goalShare: ratio(sum('tons_sum', withGoal), goalTons),
    tonsPerHour: ratio(tons, hours),
    goalTonsPerHour: ratio(goalTons, sum('goal_production_hours_sum', withGoal)),
  };
}

export type Production = ReturnType<typeof productionOf>;

function ratio(part: number, whole: number): number | null {
  return whole > 0 ? part / whole : null;
}

/** Returns the colour of a missed goal. A reached goal has no colour. */
export function shortfallTone(goalShare: number | null): 'red' | 'orange' | undefined {
  if (goalShare === null || goalShare >= 0.95) return undefined;

  return goalShare < 0.8 ? 'red' : 'orange';
}
