import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { getColorClass } from '@features/reports/metrics/get-color-class';
import { formatNumber } from '@lib/numbers/format-number';
import { MISSING } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { loadSummary, useSummary } from '@records/summaries/load-summary';
import { metrics } from '@records/summaries/metrics';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { FailedPart } from '@ui/states/failed-part';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { branchesOf } from './branches';
import { TIME_CARD_METRICS } from './metric-definitions';
import { lastTwoWeeks, previousDateRanges } from './periods';

const FILTERS = { managed: true, expects_time_cards: true };

/** Compares the branches over the last two weeks. Colours show whether a figure is better or worse than in an earlier period. */
export const BranchComparison = observer(function BranchComparison(props: {
  branches: readonly RecordOf<'broker'>[];
}) {
  const store = useService(Store);
  const formatter = useService(DateTimeFormatter);
  const [days] = useState(() => lastTwoWeeks(formatter.readersToday()));
  const [selectedRangeLabel, setSelectedRangeLabel] = useState('Previous 14 Days');
  const ranges = previousDateRanges(days);

  const current = useSummary('shift-summary', { ...days, groupBy: ['broker'], filters: FILTERS });
  const previous = useComputedTask(selectedRangeLabel, function* (label) {
    const range = ranges[label];
    if (!range) return undefined;

    return yield* loadSummary(store, 'shift-summary', { ...range, groupBy: ['broker'], filters: FILTERS });
  });
  const earlier = previous.current.value;

  return (
    <Loaded from={current}>
      {(table) => (
        <>
          <FailedPart from={previous} />
          <DataTable
            title="Last 14 Days"
            isExportable
            rows={branchesOf(table, props.branches)}
            emptyText="No shifts that expect time cards"
            actions={
              <BtnGrp
                aria-label="Compared with"
                size="sm"
                options={Object.keys(ranges).map((label) => ({ value: label, label }))}
                selected={selectedRangeLabel}
                onSelect={setSelectedRangeLabel}
              />
            }
            columns={[
              {
                header: 'Branch',
                value: (branch) => branch.abbreviation,
                cell: (branch) => <span title={branch.companyName}>{branch.abbreviation}</span>,
              },
              ...TIME_CARD_METRICS.map((metric) => ({
                key: metric,
                header: metrics[metric].label,
                type: 'number' as const,
                format: metrics[metric].format,
                value: ({ id }: { id: string }) => table.getMetric([id], metric),
                cell: ({ id }: { id: string }) => {
                  const now = table.getMetric([id], metric);
                  const before = earlier?.getMetric([id], metric) ?? null;

                  return (
                    <>
                      <span className={getColorClass(now, before, metrics[metric])}>
                        {formatNumber(now, metrics[metric].format) || MISSING}
                      </span>
                      {before !== null && (
                        <span className="block text-xs text-ink-subtle">
                          {formatNumber(before, metrics[metric].format)}
                        </span>
                      )}
                    </>
                  );
                },
              })),
            ]}
          />
        </>
      )}
    </Loaded>
  );
});
