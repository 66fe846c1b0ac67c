import { sumBy } from '@lib/numbers/statistics';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';

export const spendOf = (row: SummaryRow) => figureIn(row, 'truck_spend_sum') ?? 0;
export const surplusOf = (row: SummaryRow) => figureIn(row, 'actual_practical_surplus_pct');

export interface Grouping {
  title: string;
  /** The level that gives a row its name. `groupBy` also has "after", which says on which side of the split day the row lies. */
  level: string;
  groupBy: readonly string[];
  keeps: (row: SummaryRow) => boolean;
  /** The query parameter for the link to the job history. */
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

/** Leaves out the groups without a known surplus. Otherwise they would count like groups with no spare trucks at all. */
const measured = (rows: readonly SummaryRow[]) =>
  rows.flatMap((row) => {
    const surplus = surplusOf(row);
    return surplus === null ? [] : [{ surplus, spend: spendOf(row) }];
  });

/** Returns what the trucks above the target have cost. Groups that stay below the target reduce the sum. */
export function opportunitySum(rows: readonly SummaryRow[], target: number): number {
  return sumBy(measured(rows), ({ surplus, spend }) => (surplus - target) * spend);
}

/** Returns the average surplus. A group counts more the more it has cost. Null if nothing was spent. */
export function weightedSurplus(rows: readonly SummaryRow[]): number | null {
  const groups = measured(rows);
  const spend = sumBy(groups, 'spend');

  return spend > 0 ? sumBy(groups, (group) => group.spend * group.surplus) / spend : null;
}

const NEARLY_DONE = 0.8;

/**
 * Returns the days that nearly reached their goal with fewer spare trucks than the target. The day with the fewest comes first.
 */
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
