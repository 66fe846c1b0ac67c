import type { FormController } from '@ui/forms/form-controller';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import type { ShiftBuilder } from './shift-builder';

interface Props {
  form: Pick<FormController<object>, 'fieldOf'>;
  builder: ShiftBuilder;
  takesFocus?: boolean;
}

export const ShiftBuilderFields = observer(function ShiftBuilderFields({ form, builder, takesFocus }: Props) {
  return (
    <div className="grid grid-cols-2 items-start gap-4 sm:grid-cols-3">
      <NumberInput
        {...form.fieldOf(builder, 'shiftCount', { label: 'Number of shifts' })}
        takesFocus={takesFocus}
        className="max-sm:col-span-2"
      />
      <NumberInput {...form.fieldOf(builder, 'groupSize', { label: 'Trucks per group' })} />
      <NumberInput {...form.fieldOf(builder, 'staggerMinutes', { label: 'Between groups' })} suffix="min" />
    </div>
  );
});
