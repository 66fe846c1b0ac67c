import { useViewState } from '@core/views/use-view-state';
import { joinPresent } from '@lib/text/join';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { Form } from '@ui/forms/form';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { TimeChangeDraft, type TimeChangeProps } from './time-change-draft';

interface Props extends TimeChangeProps {
  /** Leaves the travel minutes out. */
  showMinimal?: boolean;
  showDurationHours?: boolean;
  savedMessage?: string;
  afterSave: () => void;
  onCancel: () => void;
}

export const TimeChangeForm = observer(function TimeChangeForm({
  showMinimal,
  showDurationHours,
  savedMessage = 'Time Change has been done.',
  afterSave,
  onCancel,
  ...props
}: Props) {
  const draft = useViewState(TimeChangeDraft, props);
  const { timeZoneId } = draft;
  const form = useForm({
    model: draft,
    successMessage: savedMessage,
    afterSubmit: afterSave,
  });

  return (
    <Form
      form={form}
      label="Time change"
      submitLabel="Change Times"
      submittingLabel="Saving"
      onCancel={onCancel}
    >
      <FormGrid>
        <DateTimeInput
          {...form.fieldOf(draft.times, 'startAt', { label: 'Start' })}
          timeZoneId={timeZoneId}
          near={props.timeCard.startAt}
          onChange={draft.setStartAt}
        />
        <DateTimeInput
          {...form.fieldOf(draft.times, 'endAt', { label: 'End' })}
          timeZoneId={timeZoneId}
          startAt={draft.times.startAt}
          onChange={draft.setEndAt}
        />
        {showDurationHours && (
          <NumberInput
            label="Duration"
            suffix="hours"
            value={draft.hours}
            onChange={draft.setEndAtViaDuration}
            onCommit={draft.endDuration}
          />
        )}
        {/* A blank would leave the card's down minutes as they are. */}
        <NumberInput {...form.fieldOf(draft.times, 'downMinutes')} blankAsZero />
        {!showMinimal && <NumberInput {...form.fieldOf(draft.times, 'submittedTravelMinutes')} />}
        <TextArea {...form.field('comment')} hint="Why the times change." className="col-span-full" />
        {form.isValidated && draft.isLong && (
          <Checkbox
            {...form.field('mayBeLong', { label: 'These long hours are right' })}
            className="col-span-full"
          />
        )}
        {draft.invoices.length > 0 && (
          <Checkbox
            {...form.field('mayChangeInvoices', {
              label: `Change ${joinPresent(
                draft.invoices.map(({ id }) => `invoice #${id}`),
                ' and ',
              )} too`,
            })}
            hint="These hours are billed already."
            className="col-span-full"
          />
        )}
      </FormGrid>
    </Form>
  );
});
