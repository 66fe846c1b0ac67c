import { useApp } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { latest } from '@lib/dates/compare-dates';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { futureProblem } from '@records/validators/hours-rules';
import { zoneOf } from '@records/zones/zone-of';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { PositionFinder, PositionStatus } from '../places/position-finder';

interface Props {
  stop: RecordOf<'equipment-movement-stop'>;
  driverId: Maybe<string>;
  afterSave?: () => void;
  onClose: () => void;
}

export const StopCompletionDialog = observer(function StopCompletionDialog({
  stop,
  driverId,
  afterSave,
  onClose,
}: Props) {
  const app = useApp();
  const clock = app.use(Clock);
  const finder = useViewState(PositionFinder, { during: 'stop completion', driverId });
  const uploads = useUploads();
  const timeZoneId = zoneOf(stop.trip?.jobProductionPlan ?? stop.trip ?? stop);

  const form = useForm({
    model: useFormValues({ completedAt: clock.now(), note: '' }),
    rules: () => ({ completedAt: validates.presence() }),
    *submit(values): Flow {
      const store = app.use(Store);

      yield* finder.whenDone(form);

      // The driver and the office may both complete a stop. It has one completion, with what each of them entered.
      const completion =
        (yield* stop.reloadRelationship('stopCompletion')) ??
        store.create('equipment-movement-stop-completion', { stop });

      yield* uploads.attachOnceSaved(
        saveValues(completion, {
          completedAt: latest([completion.completedAt, values.completedAt]),
          // If the response to an earlier try was lost, the note is there already.
          note: completion.note?.includes(values.note)
            ? completion.note
            : joinPresent([completion.note, values.note], '\n'),
          ...(finder.position && {
            latitude: finder.position.latitude.toString(),
            longitude: finder.position.longitude.toString(),
          }),
        }),
      );
      afterSave?.();
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Complete Stop"
      description={stop.location?.name}
      submitLabel="Complete"
      onClose={onClose}
    >
      <DateTimeInput
        {...form.field('completedAt')}
        timeZoneId={timeZoneId}
        workStartAt={null}
        isProposed
        warning={futureProblem(form.model.completedAt, clock.now())}
      />
      <TextArea {...form.field('note')} />
      <AttachmentField uploads={uploads} />
      <PositionStatus finder={finder} />
    </FormDialog>
  );
});
