import { sumBy } from '@lib/numbers/statistics';
import { figureIn, type SummaryRow } from '@records/summaries/summary-table';

/** Compares the production of some plans with their goal. A ratio is null if the goal is 0. */
export function productionOf(rows: readonly SummaryRow[]) {
  const sum = (column: string) => sumBy(rows, (row) => figureIn(row, column));
  const [tons, goalTons] = [sum('tons_sum'), sum('goal_tons_sum')];
  const [hours, goalHours] = [sum('production_hours_sum'), sum('goal_production_hours_sum')];

  return {
    tons,
    goalTons,
    hours,
    goalHours,
    goalShare: ratio(tons, goalTons),
    tonsPerHour: ratio(tons, hours),
    goalTonsPerHour: ratio(goalTons, goalHours),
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
