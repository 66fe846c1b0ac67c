import { assign } from '@core/reactive/assign';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { isSameInstant } from '@lib/dates/compare-dates';
import { addMinutes, startOfMinute } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { futureProblem } from '@records/validators/hours-rules';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { TextArea } from '@ui/inputs/text-area';
import { LoadingRows } from '@ui/loading/loading-rows';
import { onDemand } from '@ui/loading/on-demand';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { IncidentRequestDraft, type RequestedShift } from './incident-request-draft';

const RangeChart = onDemand(
  async () => (await import('./range-chart')).RangeChart,
  <LoadingRows count={2} />,
);

/** The times that a driver can pick with one click, because most report what is happening now. */
const MINUTES_AGO = [
  { minutes: 0, label: 'Now' },
  { minutes: 15, label: '15 min ago' },
];

interface Props extends RequestedShift {
  request?: RecordOf<'incident-request'>;
  onClose: () => void;
}

export const IncidentRequestDialog = observer(function IncidentRequestDialog(props: Props) {
  const { request, shiftId, planId, createdById, scheduledStartAt, onClose } = props;
  const clock = useService(Clock);
  const formatInPlace = useFormatInPlace();
  const timeZoneId = useService(NavHierarchy).timeZoneIdFor(props.timeZoneId);
  const uploads = useUploads();
  const draft = useViewState(IncidentRequestDraft, props);
  const [isCharting, setCharting] = useState(false);

  const form = useForm({
    model: draft,
    rules: ({ startAt, endAt }) => ({
      startAt: validates.presence(),
      endAt: validates.inline(
        () => !startAt || !endAt || endAt >= startAt || 'The end cannot be before the start',
      ),
    }),
    submit: () => uploads.attachOnceSaved(draft.save()),
    successMessage: 'Request sent',
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title={request ? 'Edit Request' : 'Request Incident'}
      description="Dispatch decides whether it is recorded as an incident."
      size="lg"
      submitLabel="Send"
      submittingLabel="Sending"
      onClose={onClose}
    >
      <TextArea {...form.field('description', { label: 'What happened' })} />
      <DateTimeInput
        {...form.field('startAt', { label: 'Start' })}
        timeZoneId={timeZoneId}
        workStartAt={props.startAt ?? scheduledStartAt}
        isProposed={!request}
        warning={futureProblem(draft.startAt, clock.now())}
      />
      <BtnWell>
        {MINUTES_AGO.map(({ minutes, label }) => (
          <Btn
            key={label}
            size="sm"
            onClick={() => (draft.startAt = addMinutes(startOfMinute(clock.now()), -minutes))}
          >
            {label}
          </Btn>
        ))}
        {Object.entries({ 'Check-In': props.startAt, 'Scheduled Start': scheduledStartAt }).map(
          ([label, at]) =>
            at &&
            !isSameInstant(at, draft.startAt) && (
              <Btn key={label} size="sm" onClick={() => (draft.startAt = at)}>
                {`${label}, ${formatInPlace(at, 'LT', timeZoneId)}`}
              </Btn>
            ),
        )}
      </BtnWell>
      <DateTimeInput
        {...form.field('endAt', { label: 'End' })}
        timeZoneId={timeZoneId}
        startAt={draft.startAt}
        warning={futureProblem(draft.endAt, clock.now())}
        isClearable
        hint="Leave it empty if it is still going on."
      />

      {planId && (
        <Btn aria-expanded={isCharting} onClick={() => setCharting(!isCharting)}>
          Pick the Times on Your Route
        </Btn>
      )}
      {planId && isCharting && (
        <RangeChart
          {...{ planId, shiftId, timeZoneId }}
          driverId={createdById}
          onPick={({ startAt, endAt }) => {
            assign(draft, { startAt, endAt });
            setCharting(false);
          }}
        />
      )}

      <AttachmentField uploads={uploads} />
    </FormDialog>
  );
});
