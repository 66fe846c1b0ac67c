import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { useQueryAll } from '@data/loading/use-query-all';
import { TrailerClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { canWork } from '@lib/hauling/who-can-work';
import type { FormController } from '@ui/forms/form-controller';
import { FormGrid } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { TrailerValues } from './trailer-batch';
import { TrailerMetadata } from './trailer-metadata';

const KINDS = ['kind', 'composition', 'frameKind', 'tarpKind'] as const;

export function useTractorsOf(truckerId: string): Loadable<readonly RecordOf<'tractor'>[]> {
  return useQueryAll('tractor', { filter: { trucker: truckerId }, include: 'trucker', sort: 'number' });
}

interface Props {
  form: Pick<FormController<object>, 'fieldOf'>;
  trailer: TrailerValues;
  tractors: Loadable<readonly RecordOf<'tractor'>[]>;
  isDefault: boolean;
  setIsDefault: (isDefault: boolean) => void;
  numberHint?: string;
  /** More fields for the same grid. */
  children?: ReactNode;
}

/** The fields of a trailer. The form of one trailer and the rows for several share them. */
export const TrailerFields = observer(function TrailerFields({
  form,
  trailer,
  tractors,
  isDefault,
  setIsDefault,
  numberHint,
  children,
}: Props) {
  const { metadata, options } = useService(TrailerMetadata);
  const inService = form.fieldOf(trailer, 'inService');

  return (
    <>
      <FormGrid>
        <TextInput {...form.fieldOf(trailer, 'number')} hint={numberHint} />
        <TrailerClassificationPicker
          {...form.fieldOf(trailer, 'trailerClassificationId', { label: 'Classification' })}
        />
        <RecordPicker
          {...form.fieldOf(trailer, 'tractorId')}
          model="tractor"
          from={tractors}
          only={canWork}
          labelOf="number"
          descriptionOf="plateNumber"
          blankLabel="None"
          isClearable
        />
        <NumberInput {...form.fieldOf(trailer, 'capacityLbs', { label: 'Capacity' })} suffix="lbs" />
        {KINDS.map((name) => (
          <Select
            key={name}
            {...form.fieldOf(trailer, name)}
            {...loadingProps(metadata)}
            options={keyOptions(options[name])}
            isClearable
          />
        ))}
        {children}
      </FormGrid>

      <div className="flex flex-wrap gap-x-6 gap-y-2">
        <Checkbox
          {...inService}
          onChange={(isInService) => {
            inService.onChange(isInService);
            if (!isInService) setIsDefault(false);
          }}
        />
        <Checkbox
          label="Default trailer"
          value={isDefault}
          onChange={setIsDefault}
          isDisabled={inService.isDisabled}
        />
      </div>
    </>
  );
});
