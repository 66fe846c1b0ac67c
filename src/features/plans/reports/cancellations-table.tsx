import { formatDay } from '@lib/dates/format-in-zone';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TextLink } from '@ui/navigation/text-link';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { SUMMARIES } from './cancellation-summaries';
import type { Cancellation } from './records/cancellations-report';

export const CancellationsTable = observer(function CancellationsTable({
  cancellations,
}: {
  cancellations: readonly Cancellation[];
}) {
  const formatDateTime = useFormatDateTime();

  return (
    <DataTable
      title="Cancelled Plans"
      isExportable
      rows={cancellations}
      columns={[
        {
          header: 'Day',
          value: (change) => change.jobProductionPlan?.startOn,
          cell: (change) => formatDay(change.jobProductionPlan?.startOn),
        },
        {
          header: 'Job',
          className: 'min-w-32 whitespace-normal',
          value: (change) => change.jobProductionPlan?.jobName,
          cell: ({ jobProductionPlan: plan }) =>
            plan && (
              <TextLink to="~job-production-plans.show" params={{ job_production_plan_id: plan.id }}>
                {plan.jobName || 'Unnamed plan'}
              </TextLink>
            ),
        },
        { header: 'Planner', isWideOnly: true, value: SUMMARIES.Planner },
        { header: 'Reason', className: 'min-w-32 whitespace-normal', value: SUMMARIES.Reason },
        {
          header: 'Comment',
          isWideOnly: true,
          className: 'whitespace-normal min-w-48',
          value: (change) => change.comment,
        },
        { header: 'Cancelled By', isWideOnly: true, value: SUMMARIES.User },
        {
          header: 'Cancelled At',
          isWideOnly: true,
          value: (change) => change.changedAt,
          cell: (change) =>
            formatDateTime(change.changedAt, 'lll', { timeZone: zoneOf(change.jobProductionPlan ?? change) }),
        },
      ]}
    />
  );
});
