import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { addDays } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { useSummary } from '@records/summaries/load-summary';
import { metrics } from '@records/summaries/metrics';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { branchesOf } from './branches';
import { TIME_CARD_METRICS } from './metric-definitions';

const OPTIONS = TIME_CARD_METRICS.map((value) => ({ value, label: metrics[value].label }));

/** Shows one figure of every branch for each of the last 14 days, the newest day first. */
export const BranchesByDate = observer(function BranchesByDate(props: {
  branches: readonly RecordOf<'broker'>[];
}) {
  const formatter = useService(DateTimeFormatter);
  const [days] = useState(() => ({
    startOn: addDays(formatter.readersToday(), -14),
    endOn: formatter.readersToday(),
  }));
  const [metric, setMetric] = useState<(typeof TIME_CARD_METRICS)[number]>('time_card_submission_pct');

  const summary = useSummary('shift-summary', {
    ...days,
    groupBy: ['broker', 'date'],
    filters: { managed: true, 'expects-time-cards': true },
  });

  return (
    <Loaded from={summary}>
      {(table) => (
        <DataTable
          title="Day by Day"
          isExportable
          rows={uniq(table.rows.map((row) => String(row.date)))
            .toSorted()
            .toReversed()
            .map((date) => ({ date }))}
          rowKey={({ date }) => date}
          emptyText="No shifts that expect time cards"
          actions={
            <Select
              label="Figure"
              isLabelHidden
              size="sm"
              options={OPTIONS}
              value={metric}
              onChange={setMetric}
            />
          }
          columns={[
            { header: 'Date', value: ({ date }) => date, cell: ({ date }) => formatDay(date, 'ddd, ll') },
            ...branchesOf(table, props.branches).map(({ id, abbreviation }) => ({
              key: id,
              header: abbreviation,
              type: 'number' as const,
              format: metrics[metric].format,
              value: ({ date }: { date: string }) => table.getMetric([id, date], metric),
            })),
          ]}
        />
      )}
    </Loaded>
  );
});
