import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import type { PlanProps } from '@features/plans/frame/plan';
import { JobSiteTimeForm } from '@features/plans/job-site-times/job-site-time-form';
import { sortByDate } from '@lib/dates/compare-dates';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

export const JobSiteTimes = observer(function JobSiteTimes({ plan }: PlanProps) {
  const formatRange = useFormatRange();
  const [editing, setEditing] = useState<{ jobSiteTime?: RecordOf<'job-site-time'> } | null>(null);

  const timeZone = plan.jobSite?.addressTimeZoneId ?? zoneOf(plan);
  const times = useQueryAll('job-site-time', {
    filter: { job_production_plan: plan.id },
    include: 'user,job-production-plan',
  });

  return (
    <>
      <LoadedList
        from={times}
        items={sortByDate(times.value, 'startAt')}
        empty={{ title: 'No time at the job site is recorded', isCompact: true }}
      >
        {(time) => (
          <ListItem
            title={time.user?.name ?? 'The crew'}
            subtitle={time.description}
            aside={formatRange(time.startAt, time.endAt, { timeZone })}
            onClick={time.currentUserCanUpdate ? () => setEditing({ jobSiteTime: time }) : undefined}
          />
        )}
      </LoadedList>

      <CardBody className="py-2.5">
        <Btn icon="plus" size="sm" onClick={() => setEditing({})}>
          Add Time
        </Btn>
      </CardBody>

      {editing && (
        <JobSiteTimeForm
          {...editing}
          planId={plan.id}
          timeZoneId={timeZone}
          afterSave={times.retry}
          onClose={() => setEditing(null)}
        />
      )}
    </>
  );
});
