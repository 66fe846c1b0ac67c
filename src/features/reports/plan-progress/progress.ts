import { productionOf } from '@features/reports/daily-performance/production';
import { roundTo } from '@lib/numbers/arithmetic';
import { containsText } from '@lib/text/search';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';

export const PRODUCTION_RATES = ['high_production_rate', 'low_production_rate'] as const;
export const PROGRESS_OPTIONS = ['complete', 'incomplete'] as const;

/** The filters of the page. A blank filter hides nothing. */
export interface ProgressFilters {
  /** The planner, the customer and the materials are names. */
  planner: string | null;
  customer: string | null;
  materials: readonly string[];
  /** The ids of the business units. */
  businessUnits: readonly string[];
  productionRate: (typeof PRODUCTION_RATES)[number] | null;
  progress: (typeof PROGRESS_OPTIONS)[number] | null;
  jobNameOrNumberQuery: string;
}

const GOOD_RATE = 0.95;
const SHORTEST_QUERY = 3;

export const materialsOf = (row: SummaryRow) =>
  nameIn(row, 'material_type_ultimate_parent_qualified_names').split(',').filter(Boolean);

/** Returns how much of its goal a plan has reached, as a whole percentage: 0.45. Without a goal, it is 0. */
export function progressOf(row: SummaryRow): number {
  return roundTo(productionOf([row]).goalShare ?? 0, 2);
}

/** Returns a plan's pace: 1 is on time, and 0.5 is half as fast as planned. Returns null without hours. */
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
