import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { formatKey } from '@lib/labels/key-labels';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { statusGroup } from '@records/plans/status/plan-statuses';
import { setbackOf } from '@records/plans/status/setback-of';
import { zoneOf } from '@records/zones/zone-of';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

interface Props {
  brokerId: string;
  startOn: Day;
  endOn: Day;
}

const STATUSES = statusGroup('editing', 'submitted', 'approved', 'rejected', 'complete');

/** Lists the machines that plans need brought by lowboy. */
export const EquipmentRequirementsReport = observer(function EquipmentRequirementsReport({
  brokerId,
  startOn,
  endOn,
}: Props) {
  const formatDateTime = useFormatDateTime();

  const { current: needs } = useQueryAll('equipment-requirement', {
    filter: {
      'start-on-effective-min': startOn,
      'start-on-effective-max': endOn,
      'calculated-mobilization-method': 'lowboy',
      'job-production-plan-status': STATUSES.text,
      'is-only-for-equipment-movement': false,
      broker: brokerId,
    },
    include: [
      'resource',
      'resource-classification',
      'job-production-plan',
      'job-production-plan.project-manager',
      'job-production-plan.job-site',
      'job-production-plan.jobs',
    ],
    meta: { job: 'contacts' },
  });

  return (
    <Loaded from={needs}>
      {(rows) => (
        <DataTable
          title="Equipment Requirements"
          rows={rows}
          isExportable
          defaultSort={{ by: 'Start', direction: 'ascending' }}
          emptyText="No plan needs a lowboy on these days"
          columns={[
            {
              header: 'Start',
              value: (need) => need.expectedStartAt,
              cell: (need) =>
                formatDateTime(need.startAtEffective, 'l LT', { timeZone: zoneOf(need) }) ||
                formatDay(need.startOnEffective, 'l'),
            },
            { header: 'Equipment', value: (need) => formatEquipmentLabel(need.resource) || null },
            { header: 'Classification', value: (need) => need.resourceClassification?.name },
            { header: 'Job number', value: (need) => need.jobProductionPlan?.jobNumber },
            { header: 'Job name', value: (need) => need.jobProductionPlan?.jobName },
            {
              header: 'Plan status',
              value: ({ jobProductionPlan: plan }) => setbackOf(plan) ?? formatKey(plan?.status),
            },
            { header: 'Job site', value: (need) => need.jobProductionPlan?.jobSite?.address },
            { header: 'Foreman', value: getForemanName },
            { header: 'Project manager', value: (need) => need.jobProductionPlan?.projectManager?.name },
            { header: 'Note', value: (need) => need.note },
          ]}
        />
      )}
    </Loaded>
  );
});

function getForemanName({ jobProductionPlan }: RecordOf<'equipment-requirement'>) {
  return jobProductionPlan?.jobs[0]?.foremen[0]?.name;
}
