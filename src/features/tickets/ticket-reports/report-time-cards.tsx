import { useQueryAll } from '@data/loading/use-query-all';
import { Card } from '@ui/cards/card';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { ReportProps } from './report-state';

const MONEY = { type: 'number', format: { precision: 2 }, total: 'sum' } as const;

/** Lists the time cards that paid for the loads of a report. */
export const ReportTimeCards = observer(function ReportTimeCards({ report }: ReportProps) {
  const ids = (report.timeCardIds ?? []).map(String);
  const cards = useQueryAll('ticket-reports.show.time-cards.time-card', {
    ids: { id: ids },
    include: 'trucker,customer,invoices',
  });
  if (ids.length === 0) return null;

  return (
    <Card title="Time Cards" icon="time-card">
      <LoadedItems from={cards} empty={{ title: 'These time cards are gone', isCompact: true }}>
        {(rows) => (
          <DataTable
            aria-label="Time cards"
            rows={rows}
            columns={[
              { header: 'Trucker', value: ({ trucker }) => trucker?.companyName },
              { header: 'Customer amount', ...MONEY, value: (card) => card.customerAmount },
              { header: 'Trucker amount', ...MONEY, value: (card) => card.brokerAmount },
              { header: 'Invoices', type: 'number', value: ({ invoices }) => invoices.length },
            ]}
          />
        )}
      </LoadedItems>
    </Card>
  );
});
