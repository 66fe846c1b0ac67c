import { formatKey } from '@lib/labels/key-labels';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { LeadTimePlan } from './records/lead-time-records';
import { TimeDifference } from './time-difference';

interface PlanStep {
  id: string;
  what: string;
  at: Maybe<Date>;
  by: Maybe<{ name: Maybe<string> }>;
}

/** Lists the steps from a plan's creation to the dispatch of its shifts, each with its time and user. */
export const PlanHistory = observer(function PlanHistory({ plan }: { plan: LeadTimePlan }) {
  const formatDateTime = useFormatDateTime();
  const timeOf = (at: Maybe<Date>, pattern: string) =>
    formatDateTime(at, pattern, { timeZone: zoneOf(plan) });

  const steps: PlanStep[] = [
    { id: 'created', what: 'Created', at: plan.createdAt, by: plan.createdBy },
    ...plan.jobProductionPlanStatusChanges.map(({ id, status, changedAt, changedBy }) => ({
      id: `change-${id}`,
      what: formatKey(status),
      at: changedAt,
      by: changedBy,
    })),
    ...plan.jobScheduleShifts.flatMap(({ id, cancelledAt, startAt, dispatchedAt, dispatchedBy }) =>
      cancelledAt || !dispatchedAt
        ? []
        : {
            id: `shift-${id}`,
            what: `Shift of ${timeOf(startAt, 'LT')} dispatched`,
            at: dispatchedAt,
            by: dispatchedBy,
          },
    ),
  ];

  return (
    <DataTable
      className="max-w-2xl"
      aria-label={`History of ${plan.jobName || 'the plan'}`}
      size="sm"
      rows={steps}
      defaultSort={{ by: 'Time', direction: 'ascending' }}
      columns={[
        { header: 'Step', value: ({ what }) => what },
        { header: 'Time', value: ({ at }) => at, cell: ({ at }) => timeOf(at, 'lll') },
        { header: 'By', value: ({ by }) => by?.name },
        {
          header: 'Before Start',
          type: 'number',
          value: ({ at }) => plan.hoursFrom(at),
          cell: ({ at }) => <TimeDifference hours={plan.hoursFrom(at)} />,
        },
      ]}
    />
  );
});
