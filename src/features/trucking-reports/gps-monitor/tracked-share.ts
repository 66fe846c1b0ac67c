import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { figureIn, type SummaryRow, type SummaryTable } from '@records/summaries/summary-table';

export const POOR_SCORE = 2;

/** Only shifts that expect time cards count. */
export function countedRows({ rows }: SummaryTable): readonly SummaryRow[] {
  return rows.filter((row) => row.expects_time_cards === true);
}

const percentOf = (row: SummaryRow | undefined) =>
  Math.round(100 * (figureIn(row, 'gps_tracked_hours_pct') ?? 0));

const isOf = (row: SummaryRow, branchId: string) => String(row.broker) === branchId;

/** The hours of a branch's shifts during which positions came in, in whole percent. */
export function calculateGPSByBroker(rows: readonly SummaryRow[], branchId: string, date?: string): number {
  return percentOf(rows.find((row) => isOf(row, branchId) && (!date || row.date === date)));
}

/** A good share counts for more the more shifts it was reached over, so that one lucky shift does not lead. */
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
