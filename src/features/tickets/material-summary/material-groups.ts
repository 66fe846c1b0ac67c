import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export type SummaryRow = Readonly<Record<string, Maybe<Numeric>>>;

export interface MaterialGroup {
  id: string;
  materialTypeName: string;
  summaries: readonly SummaryRow[];
  totalTon: number;
  totalLoad: number;
}

export const tonsOf = (row: SummaryRow) => toNumber(row.tonsSum) ?? 0;
export const loadsOf = (row: SummaryRow) => toNumber(row.materialTransactionCount) ?? 0;

/** A summary's rows by material, in the order of the materials' ids. */
export function groupByMaterial(rows: readonly SummaryRow[]): MaterialGroup[] {
  const groups = [...groupToMap(rows, (row) => String(row.materialTypeId))].map(([id, summaries]) => ({
    id,
    materialTypeName: String(summaries[0]?.materialTypeName ?? ''),
    summaries,
    totalTon: sumBy(summaries, tonsOf),
    totalLoad: sumBy(summaries, loadsOf),
  }));

  return sortBy(groups, ({ id }) => Number(id));
}
