import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { figureIn, type SummaryRow } from '@records/summaries/summary-table';

export interface MaterialGroup {
  id: string;
  materialTypeName: string;
  summaries: readonly SummaryRow[];
  totalTon: number;
  totalLoad: number;
}

export const tonsOf = (row: SummaryRow) => figureIn(row, 'tons_sum') ?? 0;
export const loadsOf = (row: SummaryRow) => figureIn(row, 'material_transaction_count') ?? 0;

/** A summary's rows by material, in the order of the materials' ids. */
export function groupByMaterial(rows: readonly SummaryRow[]): MaterialGroup[] {
  const groups = [...groupToMap(rows, (row) => String(row.material_type_id))].map(([id, summaries]) => ({
    id,
    materialTypeName: String(summaries[0]?.material_type_name ?? ''),
    summaries,
    totalTon: sumBy(summaries, tonsOf),
    totalLoad: sumBy(summaries, loadsOf),
  }));

  return sortBy(groups, ({ id }) => Number(id));
}
