import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { DriverPicker } from '@features/record-controls/pickers/people-pickers';
import { TrailerPicker } from '@features/record-controls/pickers/trailer-picker';
import { canWork } from '@lib/hauling/who-can-work';
import { countOf } from '@lib/text/pluralize';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import { useNameShift } from '../frame/use-name-shift';
import { ShiftSplitForm } from './shift-split-form';

interface Props {
  shift: RecordOf<'job-schedule-shift'>;
  /** Called when at least one shift was split off. */
  afterSave: () => void;
  onClose: () => void;
}

export const SplitShiftDialog = observer(function SplitShiftDialog({ shift, afterSave, onClose }: Props) {
  const nameShift = useNameShift();
  const model = useViewState(ShiftSplitForm, { shift, afterSplit: afterSave });
  const form = useForm({ model, afterSubmit: onClose, relationLabels: { splits: 'New shifts' } });
  const { acceptedTruckerId: truckerId, expectedMaterialTransactionCount: loads } = shift;

  return (
    <FormDialog
      form={form}
      title="Split Shift"
      description={`${nameShift(shift)}. Each new shift takes over some of its ${loads ? countOf(loads, 'load') : 'loads'}.`}
      size="lg"
      submitLabel="Split"
      secondaryActions={
        <Btn icon="plus" onClick={model.add}>
          Another Shift
        </Btn>
      }
      onClose={onClose}
    >
      {model.splits.map((split, index) => (
        <FormSection key={split.key} title={`New shift ${index + 1}`} columns={2}>
          <DateTimeInput
            {...form.fieldOf(split, 'newStartAt', { label: 'Start' })}
            timeZoneId={zoneOf(shift)}
            near={shift.startAt}
            className="col-span-full"
          />
          {truckerId && (
            <>
              <DriverPicker
                {...form.fieldOf(split, 'driverId')}
                truckerId={truckerId}
                only={canWork}
                isClearable
              />
              <TrailerPicker
                {...form.fieldOf(split, 'trailerId')}
                truckerId={truckerId}
                driverId={split.driverId}
                only={canWork}
                isClearable
              />
            </>
          )}
          <NumberInput {...form.fieldOf(split, 'expectedMaterialTransactionCount', { label: 'Loads' })} />
          <NumberInput {...form.fieldOf(split, 'expectedMaterialTransactionTons', { label: 'Tons' })} />
          {model.splits.length > 1 && (
            <Btn
              size="sm"
              variant="ghost"
              icon="times"
              className="justify-self-start"
              onClick={() => model.remove(split)}
            >
              Remove
            </Btn>
          )}
        </FormSection>
      ))}
    </FormDialog>
  );
});
