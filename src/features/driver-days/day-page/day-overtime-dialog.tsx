import { useViewState } from '@core/views/use-view-state';
import { formatJobLabel } from '@lib/labels/job-labels';
import { formatNumber } from '@lib/numbers/format-number';
import type { TimeCard } from '@records/time-cards/time-card';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { observer } from 'mobx-react-lite';
import { OvertimeDraft } from './overtime-draft';

const PLACES = [
  { value: false, label: 'On the last hours' },
  { value: true, label: 'Split into shifts' },
];

interface Props {
  cards: readonly TimeCard[];
  hours: number;
  afterSave: () => void;
  onClose: () => void;
}

/** Puts a day's overtime on its time cards. */
export const DayOvertimeDialog = observer(function DayOvertimeDialog({
  cards,
  hours,
  afterSave,
  onClose,
}: Props) {
  const draft = useViewState(OvertimeDraft, { cards, hours });
  const form = useForm({ model: draft, afterSubmit: afterSave });

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title="Overtime of the Day"
      description={`${formatNumber(hours, { precision: 2 })} hours went beyond the day's regular hours.`}
      onClose={onClose}
    >
      {cards.length > 1 && (
        <SegmentedInput
          {...form.field('splitIntoShifts', { label: 'Where it counts' })}
          options={PLACES}
          onChange={draft.split}
        />
      )}
      {draft.shares.map((share) => (
        <NumberInput
          key={share.card.id}
          {...form.fieldOf(share, 'hours', {
            label: formatJobLabel(share.card.tenderJobScheduleShift?.jobProductionPlan),
          })}
          suffix="hours"
          hint={`Of ${formatNumber(share.card.totalHours, { precision: 2 })} on the card.`}
        />
      ))}
      <output className="text-ink-muted">
        {`${formatNumber(draft.total, { precision: 2 })} of ${formatNumber(hours, { precision: 2 })} hours`}
      </output>
    </FormDialog>
  );
});
