import { useViewState } from '@core/views/use-view-state';
import { STATE_CODE_OPTIONS } from '@lib/constants/regions';
import { timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { DateInput } from '@ui/dates/date-input';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { ReadingsForm, type ReadingsFormProps } from './readings-form';

const STATES = STATE_CODE_OPTIONS.map(({ code, name }) => ({ value: code, label: name }));

export const ReadingsDialog = observer(function ReadingsDialog(
  props: ReadingsFormProps & { afterSave: () => void; onClose: () => void },
) {
  const model = useViewState(ReadingsForm, props);
  const zoneName = timeZoneAbbreviation(props.timeZoneId, model.readingOn);
  const form = useForm({ model, afterSubmit: props.afterSave, relationLabels: { entries: 'Readings' } });

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title={props.readings.length > 0 ? 'Edit Readings' : 'Add Readings'}
      onClose={props.onClose}
    >
      {model.entries.map((entry, index) => (
        <div key={index} className="grid grid-cols-[minmax(0,1fr)_9rem] items-start gap-3">
          <NumberInput
            {...form.fieldOf(entry, 'value', { label: entry.kind.label })}
            takesFocus={index === 0}
          />
          <Select
            {...form.fieldOf(entry, 'unitOfMeasureId', { label: `${entry.kind.label} unit` })}
            {...loadingProps(entry.units)}
            options={idOptions(entry.units.value ?? [], 'name', { isName: false })}
          />
        </div>
      ))}

      <Select {...form.field('stateCode', { label: 'State' })} options={STATES} />

      <FormGrid>
        <DateInput {...form.field('readingOn', { label: 'Date' })} />
        <TimeOfDayInput
          {...form.field('readingTime', { label: 'Time' })}
          near={model.timeAmidWork}
          isProposed={!!model.timeAmidWork}
          hint={`In ${zoneName ?? ''}.`}
        />
      </FormGrid>
    </FormDialog>
  );
});
