import { useService } from '@core/services/use-service';
import { metricColumn } from '@features/reports/metrics/metrics-shown';
import { sortBy } from '@lib/lists/sort-by';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { useSummary } from '@records/summaries/load-summary';
import type { MetricKey } from '@records/summaries/metrics';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TIME_CARD_METRICS_ON_PHONES } from './metric-definitions';
import { lastTwoWeeks } from './periods';

const METRICS: readonly MetricKey[] = [
  'shift_count',
  'driver_days',
  'hours_sum',
  'tons_sum',
  'time_card_submission_pct',
  'time_card_overall_approval_pct',
  'time_card_approval_latency_median',
];

/** Compares a customer's planners over the last two weeks, even if the page shows another period. */
export const PlannerMetrics = observer(function PlannerMetrics({ customerId }: { customerId: string }) {
  const formatter = useService(DateTimeFormatter);
  const [days] = useState(() => lastTwoWeeks(formatter.readersToday()));

  const summary = useSummary('shift-summary', {
    ...days,
    groupBy: ['planner'],
    filters: { customer: customerId },
  });

  return (
    <Loaded from={summary}>
      {(table) => (
        <DataTable
          title="Planners in the Last Two Weeks"
          isExportable
          rows={sortBy(table.membersOf('planner'), 'name')}
          emptyText="No planner had shifts"
          columns={[
            { header: 'Planner', value: (planner) => planner.name },
            ...METRICS.map((metric) => {
              const { value, ...column } = metricColumn(metric);
              const rowOf = (id: string) => table.rows.find((row) => String(row.planner) === id) ?? {};

              return {
                ...column,
                isWideOnly: !TIME_CARD_METRICS_ON_PHONES.includes(metric),
                value: ({ id }: { id: string }) => value?.(rowOf(id)),
              };
            }),
          ]}
        />
      )}
    </Loaded>
  );
});
