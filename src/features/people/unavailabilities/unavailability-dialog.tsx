import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { EquipmentPicker, LaborerUserPicker } from '@features/record-controls/pickers/crew-pickers';
import { dayOf } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { type TimeOfDay, timeOf } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { absenceName, resourceName } from './resource';
import { UnavailabilityDraft, type UnavailabilitySource } from './unavailability-draft';

interface Props extends UnavailabilitySource {
  afterSave?: () => void;
  onClose: () => void;
}

export const UnavailabilityDialog = observer(function UnavailabilityDialog({
  afterSave,
  onClose,
  ...source
}: Props) {
  const flashMessages = useService(FlashMessages);
  const uploads = useUploads();
  const model = useViewState(UnavailabilityDraft, { ...source, uploads });

  const form = useForm({
    model,
    afterSubmit() {
      // The page beneath shows only some days, perhaps none of these.
      if (model.picksResources && model.startAt)
        flashMessages.success(`Time off added from ${formatDay(dayOf(model.startAt, model.zone))}.`);
      onClose();
      afterSave?.();
    },
  });

  const isAt = (at: Maybe<Date>, time: TimeOfDay) => !!at && timeOf(at, model.zone) === time;
  const isWholeDay = isAt(model.endAt, '23:59');

  return (
    <FormDialog
      form={form}
      title={absenceName(source.resource ?? source.period?.resource)}
      description={resourceName(source.resource ?? source.period?.resource)}
      onClose={onClose}
    >
      {model.picksResources && (
        <>
          <LaborerUserPicker
            {...form.field('userIds', { label: 'Laborers' })}
            isRequired={false}
            customerId={source.customerId}
          />
          <EquipmentPicker
            {...form.field('equipmentIds', { label: 'Equipment' })}
            isMultiple
            owner={`Customer|${source.customerId ?? ''}`}
          />
        </>
      )}

      {/* A whole day is only a proposal, also once it is saved. Otherwise, time off from "1" would begin at 1 AM. */}
      <DateTimeInput
        {...form.field('startAt', { label: 'From' })}
        onChange={model.setStartAt}
        timeZoneId={model.zone}
        isProposed={isAt(model.startAt, '00:00')}
        tense="upcoming"
      />
      <DateTimeInput
        {...form.field('endAt', { label: 'Until' })}
        timeZoneId={model.zone}
        isProposed={isWholeDay}
        // A repair until 5 PM that goes on until the next day at "7" ends in the morning.
        isProposedForDay={!isWholeDay && !!model.endAt && timeOf(model.endAt, model.zone) >= '17:00'}
        isUpperLimit
        tense="upcoming"
        isClearable
      />
      <TextArea {...form.field('description')} rows={2} placeholder="Vacation, in the shop, training" />
      {!model.picksResources && <AttachmentField uploads={uploads} />}
    </FormDialog>
  );
});
