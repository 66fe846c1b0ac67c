import { useViewState } from '@core/views/use-view-state';
import { STATE_CODE_OPTIONS } from '@lib/constants/regions';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { formatTractor } from './readings';
import { ReadingsForm, type ReadingsFormProps } from './readings-form';

const STATES = STATE_CODE_OPTIONS.map(({ code, name }) => ({ value: code, label: name }));

export const ReadingsDialog = observer(function ReadingsDialog(
  props: ReadingsFormProps & { afterSave: () => void; onClose: () => void },
) {
  const model = useViewState(ReadingsForm, props);
  const form = useForm({ model, afterSubmit: props.afterSave, relationLabels: { entries: 'Readings' } });
  const { tractors } = props;
  const [tractor] = tractors;

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title={props.readings.length > 0 ? 'Edit Readings' : 'Add Readings'}
      description={tractors.length === 1 && tractor && formatTractor(tractor)}
      onClose={props.onClose}
    >
      {tractors.length > 1 && (
        <Select
          {...form.field('tractorId', { label: 'Tractor' })}
          options={idOptions(tractors, formatTractor)}
        />
      )}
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

      <DateTimeInput
        {...form.field('readAt')}
        timeZoneId={props.timeZoneId}
        workStartAt={props.workStartAt}
        isProposed={props.readings.length === 0}
      />
    </FormDialog>
  );
});
