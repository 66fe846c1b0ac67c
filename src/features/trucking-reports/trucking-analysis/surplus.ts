import { sumBy } from '@lib/numbers/statistics';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';

export const spendOf = (row: SummaryRow) => figureIn(row, 'truck_spend_sum') ?? 0;
export const surplusOf = (row: SummaryRow) => figureIn(row, 'actual_practical_surplus_pct');

export interface Grouping {
  title: string;
  /** The level that names a row. `groupBy` also has the side of the split. */
  level: string;
  groupBy: readonly string[];
  keeps: (row: SummaryRow) => boolean;
  /** The parameter with which a row opens the job history. */
  linkBy?: 'jobNumber' | 'plannerId' | 'projectManagerId';
}

const MATERIALS = 'material_type_ultimate_parent_qualified_names';
const hasSpend = (row: SummaryRow) => spendOf(row) > 0;

export const byMaterialType: Grouping = {
  title: 'By Material',
  level: MATERIALS,
  groupBy: [MATERIALS, 'after'],
  keeps: (row) => nameIn(row, MATERIALS) !== '',
};

export const groupings: readonly Grouping[] = [
  {
    title: 'By Month',
    level: 'month',
    groupBy: ['month', 'after'],
    keeps: () => true,
  },
  {
    title: 'By Week',
    level: 'week',
    groupBy: ['week', 'after'],
    keeps: () => true,
  },
  {
    title: 'By Job Number',
    level: 'job_number',
    groupBy: ['job_number', 'broker', 'customer', 'after'],
    keeps: hasSpend,
    linkBy: 'jobNumber',
  },
  {
    title: 'By Planner',
    level: 'planner',
    groupBy: ['planner', 'broker', 'customer', 'after'],
    keeps: (row) => hasSpend(row) && Boolean(surplusOf(row)),
    linkBy: 'plannerId',
  },
  {
    title: 'By Project Manager',
    level: 'project_manager',
    groupBy: ['project_manager', 'broker', 'customer', 'after'],
    keeps: (row) => hasSpend(row) && nameIn(row, 'project_manager') !== '',
    linkBy: 'projectManagerId',
  },
];

/** Adds up the cost of the trucks above the target. A group below the target reduces the sum. */
export function opportunitySum(rows: readonly SummaryRow[], target: number): number {
  return sumBy(rows, (row) => ((surplusOf(row) ?? 0) - target) * spendOf(row));
}

/** Weighed by the spend. Null without any. */
export function weightedSurplus(rows: readonly SummaryRow[]): number | null {
  const spend = sumBy(rows, spendOf);

  return spend > 0 ? sumBy(rows, (row) => spendOf(row) * (surplusOf(row) ?? 0)) / spend : null;
}

const NEARLY_DONE = 0.8;

/** Days that came close to their goal with fewer spare trucks than the target, the tightest first. */
export function underTarget(rows: readonly SummaryRow[], target: number): SummaryRow[] {
  return rows
    .filter((row) => {
      const [tons, goal, surplus] = [
        figureIn(row, 'tons_sum'),
        figureIn(row, 'goal_tons_sum'),
        surplusOf(row),
      ];
      const goalPct = goal !== null && goal > 0 ? (tons ?? 0) / goal : 0;

      return goalPct > NEARLY_DONE && surplus !== null && surplus < target && spendOf(row) > 0;
    })
    .toSorted((a, b) => (surplusOf(a) ?? 0) - (surplusOf(b) ?? 0));
}
