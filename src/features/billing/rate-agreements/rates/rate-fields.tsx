import { useService } from '@core/services/use-service';
import type { HostForm } from '@features/billing/shift-scopes/criterion-props';
import { formatKey } from '@lib/labels/key-labels';
import type { Rate } from '@records/rates/rate';
import { RateMetadata } from '@records/rates/rate-metadata';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

interface Props {
  form: HostForm;
  rate: Rate;
}

export const PriceFields = observer(function PriceFields({ form, rate }: Props) {
  const unit = rate.serviceTypeUnitOfMeasure?.unitOfMeasure;

  return (
    <>
      <TextInput {...form.fieldOf(rate, 'name')} />
      <NumberInput
        {...form.fieldOf(rate, 'pricePerUnit', { label: 'Price per unit' })}
        prefix="$"
        suffix={unit && `/ ${unit.abbrLabel}`}
        allowsNegative
      />
    </>
  );
});

export const ImportanceField = observer(function ImportanceField({ form, rate }: Props) {
  const { importances } = useService(RateMetadata);

  return (
    <Select<string>
      {...form.fieldOf(rate, 'importance')}
      options={keyOptions(importances)}
      selectedLabel={formatKey(rate.importance)}
      hint="Where several rates match a shift, the most important one applies."
    />
  );
});
