import { productionOf } from '@features/reports/daily-performance/production';
import { roundTo } from '@lib/numbers/arithmetic';
import { containsText } from '@lib/text/search';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';

export const PRODUCTION_RATES = ['high_production_rate', 'low_production_rate'] as const;
export const PROGRESS_OPTIONS = ['complete', 'incomplete'] as const;

/** Each is blank while it does not restrict the rows. */
export interface ProgressFilters {
  /** Names, as the rows have them. */
  planner: string | null;
  customer: string | null;
  materials: readonly string[];
  /** Ids. */
  businessUnits: readonly string[];
  productionRate: (typeof PRODUCTION_RATES)[number] | null;
  progress: (typeof PROGRESS_OPTIONS)[number] | null;
  jobNameOrNumberQuery: string;
}

const GOOD_RATE = 0.95;
const SHORTEST_QUERY = 3;

export const materialsOf = (row: SummaryRow) =>
  nameIn(row, 'material_type_ultimate_parent_qualified_names').split(',').filter(Boolean);

/** Of the goal, to the nearest percent. A plan without a goal has made none of it. */
export function progressOf(row: SummaryRow): number {
  return roundTo(productionOf([row]).goalShare ?? 0, 2);
}

/** The share of the tons over the share of the hours: 1 is on pace. Null without both. */
export function paceOf(row: SummaryRow): number | null {
  const { goalShare, hours, goalHours } = productionOf([row]);
  const hoursShare = goalHours > 0 ? hours / goalHours : 0;

  return hoursShare > 0 ? (goalShare ?? 0) / hoursShare : null;
}

export function filteredRows(rows: readonly SummaryRow[], filters: ProgressFilters): SummaryRow[] {
  const { planner, customer, materials, businessUnits, productionRate, progress } = filters;
  const query = filters.jobNameOrNumberQuery.trim();

  return rows.filter((row) => {
    const pace = paceOf(row);
    const isComplete = progressOf(row) >= 1;

    return (
      (!planner || nameIn(row, 'planner') === planner) &&
      (!customer || nameIn(row, 'customer') === customer) &&
      (materials.length === 0 || materialsOf(row).some((name) => materials.includes(name))) &&
      (businessUnits.length === 0 || businessUnits.includes(String(row.business_unit))) &&
      (!productionRate ||
        (pace !== null &&
          (productionRate === 'high_production_rate' ? pace > GOOD_RATE : pace < GOOD_RATE))) &&
      (!progress || isComplete === (progress === 'complete')) &&
      (query.length < SHORTEST_QUERY ||
        containsText(nameIn(row, 'job_name'), query) ||
        containsText(nameIn(row, 'job_number'), query))
    );
  });
}

export const tonsOf = (row: SummaryRow) => figureIn(row, 'tons_sum') ?? 0;
