import type { RecordOf } from '@core/store/record-types';
import { JobSiteTimeForm } from '@features/plans/job-site-times/job-site-time-form';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { formatKey } from '@lib/labels/key-labels';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { TextLink } from '@ui/navigation/text-link';
import { ApplyBtn, ApplyScope } from '@ui/overlays/apply-btn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { RangeProduction } from '../range-production/range-production';
import { minutesOf } from '../tracks/track';
import type { ChartParts } from './chart-drawing';
import type { PseudoTrip } from './editing/pseudo-trip';
import { TRIP_ENDS, tripLabel } from './layers/trips-layer';

/** Shows the selected range or trip, with buttons for what the user can do with it. */
export const SelectionPanel = observer(function SelectionPanel({ chart, tickets, trips }: ChartParts) {
  const formatRange = useFormatRange();
  const { selectedTrip: trip } = trips;
  const range = trip?.range ?? chart.markedRange;
  const [editedTime, setEditedTime] = useState<RecordOf<'job-site-time'>>();
  if (!range) return null;

  const { incident, jobSiteTime } = trip ? {} : chart.selected;

  const clear = () => trips.onTripClick(null);
  // A driver may work on several plans in a day.
  const movement = chart.movementAt(range.startAt);
  const plan = chart.props.jobProductionPlan ?? movement?.jobProductionPlan;
  const loads = tickets.tickets.flatMap(({ transactionAt, tons, isCounted }) =>
    transactionAt && isCounted ? { transactionAt, tons } : [],
  );

  return (
    <section aria-label="Selection" className="grid grid-cols-1 gap-3 rounded-control border bg-sunken p-3">
      <div className="flex flex-wrap items-center gap-2">
        <div className="min-w-0 grow basis-48">
          <p className="font-medium wrap-anywhere">
            {trip && tripLabel(trip)}
            {incident && (
              <TextLink to="browse.incidents.show" params={{ incident_id: incident.id }}>
                {joinPresent(['Incident', formatKey(incident.kind)], ': ')}
              </TextLink>
            )}
            {jobSiteTime && joinPresent(['Job site time', jobSiteTime.user?.name], ' of ')}
            {!trip && !incident && !jobSiteTime && 'Marked range'}
          </p>
          <p className="text-xs text-ink-muted">
            {formatRange(range.startAt, range.endAt, { timeZone: chart.timeZoneId, asEntered: true })} ·{' '}
            {formatHoursMinutes(minutesOf(range))}
          </p>
        </div>
        <div className="flex gap-2">
          {jobSiteTime?.currentUserCanUpdate && !chart.props.isReadOnly && (
            <Btn size="sm" onClick={() => setEditedTime(jobSiteTime)}>
              Edit
            </Btn>
          )}
          <Btn size="sm" isDisabled={minutesOf(range) < 1} onClick={() => (chart.zoomedRange = range)}>
            Zoom In
          </Btn>
          <Btn size="sm" onClick={clear}>
            Clear
          </Btn>
        </div>
      </div>

      {trip && !chart.props.isReadOnly && (
        <ApplyScope>
          <TripTimes trip={trip} timeZoneId={chart.timeZoneId} />
        </ApplyScope>
      )}
      {!trip && !chart.props.isReadOnly && plan && (
        <RangeProduction
          {...{ range, plan }}
          loads={sortBy(loads, 'transactionAt')}
          shiftId={movement?.tenderJobScheduleShiftId}
          driverId={movement?.driverId}
          timeZoneId={chart.timeZoneId}
          afterSaveIncident={clear}
          afterSaveJobSiteTime={clear}
        />
      )}
      {editedTime && plan && (
        <JobSiteTimeForm
          planId={plan.id}
          jobSiteTime={editedTime}
          timeZoneId={chart.timeZoneId}
          afterSave={clear}
          onClose={() => setEditedTime(undefined)}
        />
      )}
    </section>
  );
});

const TripTimes = observer(function TripTimes({ trip, timeZoneId }: { trip: PseudoTrip; timeZoneId: Zone }) {
  if (trip.hasOverlaps)
    return (
      <p className="text-danger-ink">Another trip overlaps this one, so its times cannot be changed here.</p>
    );

  const editable = TRIP_ENDS.filter(([end]) => trip.canEdit(end));
  if (editable.length === 0) return null;

  return (
    // A form, so that Enter presses "Save". The chart shows the new times before that, as if they were saved.
    <form className="flex flex-wrap items-end gap-2" onSubmit={(event) => event.preventDefault()}>
      {editable.map(([end, label]) => {
        const at = trip.timeOf(end);
        const time = at && timeOf(at, timeZoneId);
        const isAtNight = !!time && (time < '04:00' || time >= '21:00');

        return (
          <TimeOfDayInput
            key={end}
            label={`${label} at`}
            value={time}
            // 11:50 PM that is changed to "12:10" is 12:10 AM. But 6:10 PM becomes 12:10 PM.
            near={isAtNight ? time : null}
            onChange={(text) => trip.typeTime(end, text)}
            error={trip.moved?.[end] && !trip.isValid ? 'A trip would end before it starts' : undefined}
          />
        );
      })}
      <div className="flex gap-2">
        <ApplyBtn
          type="submit"
          variant="primary"
          isDisabled={!trip.moved || !trip.isValid}
          isPending={trip.saveTask.isRunning}
          onClick={trip.saveTask.start}
        >
          Save
        </ApplyBtn>
        <Btn isDisabled={!trip.moved || trip.saveTask.isRunning} onClick={() => trip.reset()}>
          Reset
        </Btn>
      </div>
    </form>
  );
});
