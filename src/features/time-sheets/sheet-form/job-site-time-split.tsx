import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatJobLabel } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { Btn } from '@ui/buttons/btn';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PlanCostCodeSelect } from './line-item-selects';
import type { TimeSheetForm } from './time-sheet-form';

interface Props {
  sheet: TimeSheetForm;
  planIds: readonly string[];
  driverId: string;
  isDisabled: boolean;
}

/**
 * Offers to cut a driver's line items around the time spent on the job site, which is often paid differently. If the driver was on
 * several jobs, each has its own cost codes.
 */
export const JobSiteTimeSplit = observer(function JobSiteTimeSplit({ planIds, driverId, ...split }: Props) {
  const loaded = useQueryAll('job-site-time', {
    filter: { job_production_plan: planIds.join(',') },
    include: 'user,job-production-plan',
  });
  const times = (loaded.value ?? []).filter(({ userId }) => userId === driverId);

  if (times.length === 0) return <FailedPart from={loaded} />;

  return [...groupToMap(times, ({ jobProductionPlanId }) => jobProductionPlanId)].map(([planId, ofPlan]) => (
    <PlanSplit key={planId} {...split} times={ofPlan} />
  ));
});

const PlanSplit = observer(function PlanSplit({
  sheet,
  times,
  isDisabled,
}: Pick<Props, 'sheet' | 'isDisabled'> & { times: readonly RecordOf<'job-site-time'>[] }) {
  const [costCodeId, setCostCodeId] = useState<string | null>(null);
  const plan = times[0]?.jobProductionPlan;

  return (
    <div className="flex flex-wrap items-end gap-3 rounded-card bg-sunken p-3">
      <p className="min-w-48 flex-1 self-center wrap-anywhere">
        {joinPresent(
          [`${formatHoursMinutes(sumBy(times, 'hours') * 60)} on the job site`, formatJobLabel(plan)],
          ' · ',
        )}
      </p>
      <PlanCostCodeSelect
        label="Job site cost code"
        size="sm"
        className="w-56"
        planId={plan?.id}
        value={costCodeId}
        onChange={setCostCodeId}
      />
      <Btn size="sm" isDisabled={isDisabled} onClick={() => sheet.splitAround(times, costCodeId)}>
        Split Line Items
      </Btn>
    </div>
  );
});
