import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { PlanProps } from '@features/plans/frame/plan';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { loadTimeCardShifts } from './load-time-card-shifts';
import { TimeCardDetails } from './time-card-details';

/** Where each accepted shift's time card stands. */
export const PlanTimeCards = observer(function PlanTimeCards({ plan }: PlanProps) {
  const formatDateTime = useFormatDateTime();

  const shifts = useComputedTask([plan.id, plan.status], () => loadTimeCardShifts(plan));
  useRefreshWhileShown(shifts);

  return (
    <LoadedItems from={shifts} empty={{ title: 'No trucker has accepted a shift yet', isCompact: true }}>
      {(rows) => (
        <DataTable
          aria-label="Time cards"
          rows={rows}
          defaultSort={{ by: 'Shift', direction: 'ascending' }}
          details={{
            labelOf: (shift) => shift.driver?.name ?? 'the shift',
            render: (shift) =>
              shift.timeCards[0] && (
                <TimeCardDetails plan={plan} shift={shift} timeCard={shift.timeCards[0]} />
              ),
          }}
          columns={[
            {
              header: 'Shift',
              isWideOnly: true,
              value: (shift) => shift.startAt,
              cell: (shift) => formatDateTime(shift.startAt, 'LT', { timeZone: shift.timeZoneId }),
            },
            { header: 'Driver', className: 'max-sm:whitespace-normal', value: (shift) => shift.driver?.name },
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
