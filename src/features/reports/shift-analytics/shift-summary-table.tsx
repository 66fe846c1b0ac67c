import { useService } from '@core/services/use-service';
import { metricColumn } from '@features/reports/metrics/metrics-shown';
import type { MetricKey } from '@records/summaries/metrics';
import type { SummaryRow, SummaryTable } from '@records/summaries/summary-table';
import { FinancialRights } from '@session/rights/financial-rights';
import type { Column, Sort } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { isLevel, labelIn, LEVELS } from './levels';

const METRICS: readonly MetricKey[] = [
  'shift_count',
  'driver_days',
  'hours_sum',
  'hours_per_driver_day',
  'tons_sum',
  'revenue_sum',
  'cost_sum',
  'check_in_pct',
  'on_time_check_in_pct',
  'time_card_submission_pct',
];

const ON_PHONES: readonly MetricKey[] = ['shift_count', 'hours_sum'];

interface Props {
  table: SummaryTable;
  /** The figures to show. By default, all. */
  metrics?: readonly MetricKey[];
  sort: Sort | null;
  onSort: (sort: Sort) => void;
}

/** Shows the summary as a table. It has a total only as long as the user has not sorted it. */
export const ShiftSummaryTable = observer(function ShiftSummaryTable({
  table,
  metrics = METRICS,
  sort,
  onSort,
}: Props) {
  const rights = useService(FinancialRights);
  const total = sort ? undefined : table.total;

  const isAllowed: Partial<Record<MetricKey, boolean>> = {
    revenue_sum: rights.canUserViewCustomerFinancials,
    cost_sum: rights.canUserViewTruckerFinancials,
  };

  const levels = table.levels.filter(isLevel).map((level): Column<SummaryRow> => ({
    key: level,
    header: LEVELS[level],
    value: (row) => row[`${level}_name`] ?? row[level],
    cell: (row) => labelIn(row, level),
    className: 'max-w-64 truncate max-sm:max-w-40',
  }));

  const figures = metrics.filter((metric) => table.headers.includes(metric) && isAllowed[metric] !== false);

  return (
    <DataTable
      title="Shifts"
      isExportable
      hasStickyHeader
      rows={table.rows}
      columns={[
        ...levels,
        ...figures.map((metric) => ({
          ...metricColumn(metric, total),
          isWideOnly: !ON_PHONES.includes(metric),
        })),
      ]}
      {...{ sort, onSort }}
    />
  );
});
