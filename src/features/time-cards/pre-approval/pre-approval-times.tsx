import { assign } from '@core/reactive/assign';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { isSameInstant } from '@lib/dates/compare-dates';
import { addHours, addMinutes } from '@lib/dates/instant';
import { endAfterMove } from '@lib/dates/time-ranges';
import type { Maybe } from '@lib/values/presence';
import { latLngOfSite, pointOfSite } from '@platform/maps/geometry';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import type { TimeCardPreApproval } from '@records/time-cards/time-card-pre-approval';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import type { FormController } from '@ui/forms/form-controller';
import { FormSection } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import type { PreApprovalEntry } from './pre-approval-entry';

const MINIMUM_HOURS = [2, 4, 8];

const minimumNote = (hours: number) => `${hours} hours minimum`;

interface Props extends ShiftProps {
  form: FormController<TimeCardPreApproval, void>;
  entry: PreApprovalEntry;
  isHidingEndAt?: boolean;
  afterWorkStart: () => void;
}

/** The start, the end and the down minutes, with the times that the shift's evidence suggests. */
export const PreApprovalTimes = observer(function PreApprovalTimes({
  form,
  entry,
  shift,
  isHidingEndAt,
  afterWorkStart,
}: Props) {
  const formatInPlace = useFormatInPlace();
  const preApproval = form.model;
  const { explicitStartAt: startAt } = preApproval;
  const timeZoneId = zoneOf(shift);

  const estimateTask = preApproval.setExplicitDownMinutesFromEstimateTask;
  const downMinutes = form.field('explicitDownMinutes', { label: 'Down minutes' });

  // The down minutes follow the times, and a save must not go out before them.
  function awaitEstimate() {
    if (estimateTask.last) form.waitFor(estimateTask.last);
  }

  /** Changes the start. The end of a minimum moves along, so that the driver is still paid for all of its hours. */
  function setStartAt(at: Date | null) {
    const { explicitEndAt: endAt, note } = preApproval;
    const minimum = MINIMUM_HOURS.find(
      (hours) => note === minimumNote(hours) && startAt && isSameInstant(endAt, addHours(startAt, hours)),
    );
    if (minimum && at) {
      assign(preApproval, { explicitStartAt: at, explicitEndAt: addHours(at, minimum) });
      return;
    }

    preApproval.explicitEndAt = endAfterMove({ startAt, endAt }, at, timeZoneId);
    preApproval.explicitStartAtWithDownMinutesSideEffect = at;
    awaitEstimate();
  }

  function setEndAt(at: Date | null) {
    preApproval.explicitEndAtWithDownMinutesSideEffect = at;
    awaitEstimate();
  }

  /** Cancels the estimate that is still loading. Otherwise it would replace the minutes that the user has just typed. */
  function setDownMinutes(minutes: number | null) {
    estimateTask.cancelAll();
    downMinutes.onChange(minutes);
  }

  /** Pre-approves a minimum. Down time does not shorten it, so the estimate for the former times is dropped. */
  function setMinimum(hours: number, explicitEndAt: Date) {
    assign(preApproval, { explicitEndAt, note: minimumNote(hours) });
    setDownMinutes(0);
  }

  const drives = useComputedTask(shift.id, function* (): Flow<
    { destination: Maybe<string>; minutes: number }[]
  > {
    const maps = shift.use(GoogleMapsService);
    const found = [];

    for (const site of shift.job?.materialSites ?? []) {
      if (!latLngOfSite(shift.jobSite) || !latLngOfSite(site)) return [];
      const minutes = yield* maps.getDrivingTime(pointOfSite(shift.jobSite), pointOfSite(site));
      found.push({ destination: site.name, minutes });
    }

    return found;
  });

  const workStartTask = useTask({ policy: 'drop' }, function* (): Flow {
    // A shift shows only its first work start, so another time corrects that one.
    const workStart =
      shift.workStartAtServiceEvent ??
      shift.use(Store).create('service-event', { kind: 'work_start_at', tenderJobScheduleShift: shift });
    const isSaved = yield* trySave(workStart, {
      occurredAt: startAt,
      note: preApproval.note || workStart.note,
    });
    if (isSaved) afterWorkStart();
  });

  const suggestion = (label: string, at: Maybe<Date>, set: (at: Date) => void) =>
    at && (
      <Btn
        key={`${label}${at.getTime()}`}
        size="xs"
        isDisabled={form.isSubmitting}
        className="max-w-full"
        onClick={() => set(at)}
      >
        <span className="truncate">
          {formatInPlace(at, 'LT', timeZoneId)} · {label}
        </span>
      </Btn>
    );

  const { impliedEndAt } = shift;

  return (
    <FormSection title="Time" columns={2}>
      <div className="grid min-w-0 grid-cols-1 content-start gap-2">
        <DateTimeInput
          {...form.field('explicitStartAt', { label: 'Start' })}
          timeZoneId={timeZoneId}
          near={shift.startAt}
          isClearable
          onChange={setStartAt}
        />
        <div className="flex flex-wrap gap-1.5">
          {suggestion('Scheduled', shift.startAt, setStartAt)}
          {!isSameInstant(shift.impliedStartAt, shift.startAt) &&
            suggestion('Implied', shift.impliedStartAt, setStartAt)}
          {entry.suggestedStartAts.map((at) => suggestion('End of earlier card', at, setStartAt))}
          {startAt && (
            <Btn
              size="xs"
              variant="ghost"
              isPending={workStartTask.isRunning}
              onClick={() => workStartTask.start()}
            >
              Record Only the Work Start
            </Btn>
          )}
        </div>
      </div>

      {!isHidingEndAt && (
        <div className="grid min-w-0 grid-cols-1 content-start gap-2">
          <DateTimeInput
            {...form.field('explicitEndAt', { label: 'End' })}
            timeZoneId={timeZoneId}
            startAt={startAt ?? shift.startAt}
            isClearable
            onChange={setEndAt}
          />
          <div className="flex flex-wrap gap-1.5">
            {suggestion('Implied', impliedEndAt, setEndAt)}
            {entry.suggestedEndAts.map((at) => suggestion('Start of later card', at, setEndAt))}
            {drives.value?.map(({ destination, minutes }) =>
              suggestion(
                `${minutes} min back to ${destination ?? 'the start'}`,
                impliedEndAt && addMinutes(impliedEndAt, minutes),
                setEndAt,
              ),
            )}
            {MINIMUM_HOURS.map((hours) =>
              suggestion(minimumNote(hours), startAt && addHours(startAt, hours), (endAt) =>
                setMinimum(hours, endAt),
              ),
            )}
          </div>
        </div>
      )}

      <NumberInput {...downMinutes} onChange={setDownMinutes} hint="Estimated anew when the times change." />

      {shift.isDownTimeIncidentWithoutEndAt && (
        <Checkbox
          {...form.fieldOf(entry, 'overrideEndlessProductionIncidentDownTimeValidation', {
            label: 'Pre-approve anyway',
          })}
          hint="A down-time incident of this shift has no end yet."
        />
      )}
    </FormSection>
  );
});
