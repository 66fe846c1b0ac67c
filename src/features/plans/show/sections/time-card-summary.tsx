import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { acceptedShiftsFilter } from '@features/plans/summary/accepted-shifts-filter';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { PlanProps } from '../plan';

/** Where each accepted shift's time card stands. A shift that was cancelled later may still have one. */
export const TimeCardSummary = observer(function TimeCardSummary({ plan }: PlanProps) {
  const queryAll = useService(QueryAll);
  const formatDateTime = useFormatDateTime();

  const shifts = useComputedTask([plan.id, plan.status], function* () {
    const answers = yield* all(
      [false, true].map((cancelled) =>
        queryAll.perform('tender-job-schedule-shift', {
          filter: { ...acceptedShiftsFilter(plan.id), cancelled },
          include: 'accepted-trucker,seller-operations-contact,time-cards',
        }),
      ),
    );

    return answers.flat();
  });

  return (
    <LoadedItems from={shifts} empty={{ title: 'No trucker has accepted a shift yet', isCompact: true }}>
      {(rows) => (
        <DataTable
          aria-label="Time cards"
          rows={rows}
          defaultSort={{ by: 'Shift', direction: 'ascending' }}
          columns={[
            {
              header: 'Shift',
              isWideOnly: true,
              value: (shift) => shift.startAt,
              cell: (shift) => formatDateTime(shift.startAt, 'LT', { timeZone: shift.timeZoneId }),
            },
            { header: 'Driver', value: (shift) => shift.driver?.name },
            { header: 'Trucker', isWideOnly: true, value: (shift) => shift.trucker?.companyName },
            {
              header: 'Hours',
              type: 'number',
              format: { precision: 2 },
              total: 'sum',
              value: (shift) => shift.timeCards[0]?.totalHours,
            },
            {
              header: 'Time card',
              value: (shift) => shift.timeCards[0]?.status,
              cell: ({ timeCards: [timeCard], cancelledAt }) =>
                timeCard ? (
                  <StatusBadge status={timeCard.status} />
                ) : (
                  <span className="text-ink-muted">{cancelledAt ? 'Shift cancelled' : 'None yet'}</span>
                ),
            },
          ]}
        />
      )}
    </LoadedItems>
  );
});
