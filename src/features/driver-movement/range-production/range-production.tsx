import type { IncidentSubject } from '@features/incidents/form/incident-form-host';
import { NewIncidentForm } from '@features/incidents/form/new-incident-form';
import { JobSiteTimeForm } from '@features/plans/job-site-times/job-site-time-form';
import type { Zone } from '@lib/dates/zone';
import { type HauledLoad, hourlyRates } from '@lib/hauling/hourly-rates';
import { formatNumber } from '@lib/numbers/format-number';
import { mean, sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { encloses, type TimeRange } from '../tracks/track';

interface Props {
  range: TimeRange;
  /** The loads of the plan or of one shift, sorted by time. */
  loads: readonly HauledLoad[];
  plan: IncidentSubject;
  shiftId?: Maybe<string>;
  driverId?: Maybe<string>;
  timeZoneId: Zone;
  afterSaveIncident?: () => void;
  afterSaveJobSiteTime?: () => void;
  /** More buttons for the range. */
  children?: ReactNode;
}

/** Shows the tons that were hauled in a range of time. The user can record an incident or a job site time for the range. */
export const RangeProduction = observer(function RangeProduction(props: Props) {
  const { range, loads, plan, shiftId, timeZoneId } = props;
  const [form, setForm] = useState<'incident' | 'job-site-time' | null>(null);
  const close = () => setForm(null);

  const within = loads.filter(({ transactionAt }) => encloses(range, transactionAt));
  const rate = mean(hourlyRates(loads).flatMap(({ x, y }) => (encloses(range, x) ? y : [])));

  return (
    <div className="flex flex-wrap items-center gap-2">
      <p className="grow basis-48 tabular-nums">
        {formatNumber(sumBy(within, 'tons'), { precision: 1 })} tons
        {rate !== null &&
          ` · mean of the hourly rates: ${formatNumber(rate, { precision: 0 })} tons per hour`}
      </p>
      {props.children}
      <Btn size="sm" onClick={() => setForm('incident')}>
        Report Incident…
      </Btn>
      <Btn size="sm" onClick={() => setForm('job-site-time')}>
        Add Job Site Time…
      </Btn>

      {form === 'incident' && (
        <NewIncidentForm
          dialogTitle="New Incident"
          subject={plan}
          type="production-incident"
          initial={{ startAt: range.startAt, endAt: range.endAt, tenderJobScheduleShiftId: shiftId ?? null }}
          onCancel={close}
          afterSave={() => {
            close();
            props.afterSaveIncident?.();
          }}
        />
      )}
      {form === 'job-site-time' && (
        <JobSiteTimeForm
          planId={plan.id}
          userId={props.driverId ?? undefined}
          startAt={range.startAt}
          endAt={range.endAt}
          timeZoneId={timeZoneId}
          afterSave={props.afterSaveJobSiteTime}
          onClose={close}
        />
      )}
    </div>
  );
});
