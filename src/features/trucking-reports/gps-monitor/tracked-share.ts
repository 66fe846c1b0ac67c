import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { figureIn, type SummaryRow, type SummaryTable } from '@records/summaries/summary-table';

export const POOR_SCORE = 2;

/** Returns the rows of the shifts that expect time cards. The others do not count. */
export function countedRows({ rows }: SummaryTable): readonly SummaryRow[] {
  return rows.filter((row) => row.expects_time_cards === true);
}

const percentOf = (row: SummaryRow | undefined) =>
  Math.round(100 * (figureIn(row, 'gps_tracked_hours_pct') ?? 0));

const isOf = (row: SummaryRow, branchId: string) => String(row.broker) === branchId;

/** Returns for how much of their hours a branch's shifts sent positions, in whole percent. */
export function calculateGPSByBroker(rows: readonly SummaryRow[], branchId: string, date?: string): number {
  return percentOf(rows.find((row) => isOf(row, branchId) && (!date || row.date === date)));
}

/**
 * Scores a branch. The same percentage scores higher over more shifts, so that a branch with a single good shift does not come
 * first.
 */
export function gpsScore(rows: readonly SummaryRow[], branchId: string) {
  const own = rows.filter((row) => isOf(row, branchId));
  const shifts = sumBy(own, (row) => figureIn(row, 'shift_count'));
  const tracked = sumBy(
    own,
    (row) => (figureIn(row, 'gps_tracked_hours_pct') ?? 0) * (figureIn(row, 'shift_count') ?? 0),
  );
  const share = shifts > 0 ? tracked / shifts : 0;

  return { score: roundTo(share * Math.log(1 + shifts), 2), share, shifts };
}
