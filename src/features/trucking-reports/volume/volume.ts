import { sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { figureIn, nameIn, type SummaryRow, type SummaryTable } from '@records/summaries/summary-table';

/** Returns the weeks in the server's order, with the totals of the year up to each week. */
export function weeksWithRunningTotals({ rows }: SummaryTable) {
  let year: SummaryRow[string];
  let [hours, tons] = [0, 0];

  return rows.map((row) => {
    if (row.year !== year) [year, hours, tons] = [row.year, 0, 0];
    hours += figureIn(row, 'hours_sum') ?? 0;
    tons += figureIn(row, 'tons_sum') ?? 0;

    return { row, hoursSoFar: hours, tonsSoFar: tons };
  });
}

export type Week = ReturnType<typeof weeksWithRunningTotals>[number];

/**
 * Returns the contractors, the one with the most driver days first. Each has its percentage, and the sum of the percentages up to
 * it.
 */
export function contractorShares({ rows }: SummaryTable) {
  const contractors = rows.filter((row) => row.contractor_name);
  const total = sumBy(contractors, (row) => figureIn(row, 'driver_days'));
  const shareOf = (driverDays: number) => (total > 0 ? driverDays / total : null);
  let soFar = 0;

  return sortByDescending(contractors, (row) => figureIn(row, 'driver_days') ?? 0).map((row) => {
    const driverDays = figureIn(row, 'driver_days') ?? 0;
    soFar += driverDays;

    return {
      id: row.contractor,
      contractorName: nameIn(row, 'contractor'),
      driverDays,
      driverDaysPct: shareOf(driverDays),
      runningPct: shareOf(soFar),
      hoursPerDriverDay: figureIn(row, 'hours_per_driver_day'),
      spend: figureIn(row, 'revenue_sum'),
    };
  });
}

/** Returns the driver days of each calendar day, starting with the busiest day. */
export function driverDaysByRank({ rows }: SummaryTable): number[] {
  return rows.map((row) => Math.trunc(figureIn(row, 'driver_days') ?? 0)).toSorted((a, b) => b - a);
}
