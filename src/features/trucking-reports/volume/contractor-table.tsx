import { useService } from '@core/services/use-service';
import type { DayRange } from '@lib/dates/day-ranges';
import { useSummary } from '@records/summaries/load-summary';
import { figureIn } from '@records/summaries/summary-table';
import { FinancialRights } from '@session/rights/financial-rights';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { contractorShares } from './volume';

const SHARE = { format: '0%' };

/** Lists the contractors for whom the trucks worked. Usually, a few contractors have most of the driver days. */
export const ContractorTable = observer(function ContractorTable(props: {
  period: DayRange;
  /** The filters of the page. All its tables use the same ones, so that they count the same shifts. */
  filters: Readonly<Record<string, unknown>>;
}) {
  const { canUserViewCustomerFinancials } = useService(FinancialRights);

  const summary = useSummary('shift-summary', {
    ...props.period,
    groupBy: ['contractor'],
    filters: props.filters,
  });

  return (
    <Loaded from={summary}>
      {(table) => (
        <DataTable
          title="Driver Days by Contractor"
          isExportable
          rows={contractorShares(table)}
          rowKey={({ id, contractorName }) => `${id ?? ''} ${contractorName}`}
          emptyText="No driver days"
          columns={[
            {
              header: 'Contractor',
              value: (row) => row.contractorName,
              wraps: true,
            },
            {
              header: 'Driver Days',
              type: 'number',
              value: (row) => row.driverDays,
              // A driver who works for two contractors on one day counts in both rows, but only once in the total.
              total: () => figureIn(table.total, 'driver_days'),
            },
            {
              header: 'Share',
              type: 'number',
              format: SHARE,
              value: (row) => row.driverDaysPct,
              isWideOnly: canUserViewCustomerFinancials,
            },
            {
              header: 'Running Share',
              type: 'number',
              format: SHARE,
              value: (row) => row.runningPct,
              isWideOnly: true,
            },
            {
              header: 'Hours per Driver Day',
              type: 'number',
              format: { precision: 1 },
              value: (row) => row.hoursPerDriverDay,
              isWideOnly: true,
            },
            {
              header: 'Spend',
              type: 'number',
              format: { type: 'currency|0' },
              value: (row) => row.spend,
              total: 'sum',
              hidden: !canUserViewCustomerFinancials,
            },
          ]}
        />
      )}
    </Loaded>
  );
});
