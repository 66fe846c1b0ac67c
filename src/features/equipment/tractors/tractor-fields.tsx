import { useService } from '@core/services/use-service';
import {
  BrokeredVehicleSelect,
  type useBrokeredVehicles,
} from '@features/equipment/vehicles/brokered-vehicle-select';
import { range } from '@lib/lists/range';
import { PlateJurisdictions } from '@records/vehicles/plate-jurisdictions';
import { useReadersToday } from '@ui/dates/use-today';
import type { FormController } from '@ui/forms/form-controller';
import { FormGrid } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { TractorValues } from './tractor-batch';

const FIRST_MODEL_YEAR = 1970;

interface Props {
  form: Pick<FormController<object>, 'fieldOf'>;
  tractor: TractorValues;
  brokered: ReturnType<typeof useBrokeredVehicles>;
  numberHint?: string;
  /** More fields for the same grid. */
  children?: ReactNode;
}

/** The fields of a tractor. The form of one tractor and the rows for several share them. */
export const TractorFields = observer(function TractorFields({
  form,
  tractor,
  brokered,
  numberHint,
  children,
}: Props) {
  const jurisdictions = useService(PlateJurisdictions);
  const nextYear = Number(useReadersToday().slice(0, 4)) + 1;

  return (
    <>
      <FormGrid>
        <TextInput {...form.fieldOf(tractor, 'number')} hint={numberHint} />
        <TextInput {...form.fieldOf(tractor, 'plateNumber')} />
        <Select
          {...form.fieldOf(tractor, 'plateJurisdictionCode', { label: 'Plate jurisdiction' })}
          {...loadingProps(jurisdictions.metadata)}
          options={jurisdictions.data.map(([value, label]) => ({ value, label }))}
          isClearable
        />
        <Select
          {...form.fieldOf(tractor, 'truckModelYear', { label: 'Model year' })}
          options={range(FIRST_MODEL_YEAR, nextYear)
            .toReversed()
            .map((value) => ({ value, label: String(value) }))}
          selectedLabel={String(tractor.truckModelYear)}
          isClearable
        />
        {children}
        <BrokeredVehicleSelect
          {...form.fieldOf(tractor, 'brokeredTractorId')}
          type="tractor"
          from={brokered}
        />
      </FormGrid>

      <div className="flex flex-wrap gap-x-6 gap-y-2">
        <Checkbox {...form.fieldOf(tractor, 'inService')} />
        <Checkbox {...form.fieldOf(tractor, 'apportioned')} />
      </div>
    </>
  );
});
