import type { RecordOf } from '@core/store/record-types';
import { toNumber } from '@lib/numbers/parse-number';
import type { ServiceTypeUnitOfMeasureQuantityItem } from '@records/time-cards/service-type-unit-of-measure-quantity-item';
import type { TimeCardPreApproval } from '@records/time-cards/time-card-pre-approval';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

export function materialTypesOf({ tenderJobScheduleShift: shift }: TimeCardPreApproval) {
  return shift?.job?.materialTypes ?? [];
}

/** Returns an error if a maximum of material does not say which material it is for. */
export function checkMaterials(preApproval: TimeCardPreApproval): true | string {
  return (
    materialTypesOf(preApproval).length === 0 ||
    preApproval.maximumQuantitiesAttributes.every(
      (item) => !item.serviceTypeUnitOfMeasure?.isMaterial || item.material_type_id,
    ) ||
    'Needs a material type to be selected'
  );
}

interface Props {
  item: ServiceTypeUnitOfMeasureQuantityItem;
  materialTypes: readonly RecordOf<'material-type'>[];
  isDisabled?: boolean;
}

/** Shows the material of a quantity. A quantity of hours has none, and shows nothing. */
export const QuantityMaterial = observer(function QuantityMaterial({
  item,
  materialTypes,
  isDisabled,
}: Props) {
  const unit = item.serviceTypeUnitOfMeasure;

  return (
    unit?.isMaterial &&
    materialTypes.length > 0 && (
      <Select<string>
        label={`Material of ${unit.label}`}
        isRequired
        picksOnlyOption
        isDisabled={isDisabled}
        options={idOptions(materialTypes, ({ name }) => name ?? '')}
        value={item.material_type_id ? String(item.material_type_id) : null}
        onChange={(id) => (item.material_type_id = toNumber(id))}
      />
    )
  );
});
