import { useService } from '@core/services/use-service';
import type { Maybe } from '@lib/values/presence';
import { CraftClassOptions } from '@records/crews/craft-class-options';
import { ClassificationOptions } from '@records/option-lists/classification-options';
import { UnitOptions } from '@records/option-lists/unit-options';
import { observer } from 'mobx-react-lite';
import { type PickerProps, RecordPicker } from './record-picker';
import { type InBranch, useBranchId } from './use-branch-id';

export const TrailerClassificationPicker = observer(function TrailerClassificationPicker(
  props: PickerProps<'trailer-classification'>,
) {
  const options = useService(ClassificationOptions);

  return (
    <RecordPicker {...props} model="trailer-classification" from={options.offeredTrailers} labelOf="name" />
  );
});

export const LaborClassificationPicker = observer(function LaborClassificationPicker(
  props: PickerProps<'labor-classification'>,
) {
  const options = useService(ClassificationOptions);

  return <RecordPicker {...props} model="labor-classification" from={options.labor} labelOf="name" />;
});

export const EquipmentClassificationPicker = observer(function EquipmentClassificationPicker(
  props: PickerProps<'equipment-classification'>,
) {
  const options = useService(ClassificationOptions);

  return <RecordPicker {...props} model="equipment-classification" from={options.equipment} labelOf="name" />;
});

/** Chooses a kind of laborer or of machine. */
export function CrewClassificationPicker({
  crewType,
  ...props
}: PickerProps<'labor-classification' | 'equipment-classification'> & { crewType: 'labor' | 'equipment' }) {
  return crewType === 'labor' ? (
    <LaborClassificationPicker {...props} />
  ) : (
    <EquipmentClassificationPicker {...props} />
  );
}

export const CraftClassPicker = observer(function CraftClassPicker(
  props: PickerProps<'craft-class'> & InBranch & { isDriversOnly?: boolean },
) {
  const options = useService(CraftClassOptions);
  const branchId = useBranchId(props);

  return (
    <RecordPicker
      {...props}
      model="craft-class"
      from={options.forBranch(branchId, props.isDriversOnly)}
      labelOf="label"
    />
  );
});

export const QualityControlClassificationPicker = observer(function QualityControlClassificationPicker(
  props: PickerProps<'quality-control-classification'> & InBranch,
) {
  const options = useService(ClassificationOptions);
  const branchId = useBranchId(props);

  return (
    <RecordPicker
      {...props}
      model="quality-control-classification"
      from={options.qualityControlOfBranch(branchId)}
      labelOf="name"
    />
  );
});

export const CredentialClassificationPicker = observer(function CredentialClassificationPicker(
  props: PickerProps<'user-credential-classification'> & { customerId: Maybe<string> },
) {
  const options = useService(ClassificationOptions);

  return (
    <RecordPicker
      {...props}
      model="user-credential-classification"
      from={options.credentialsOfCustomer(props.customerId)}
      labelOf="name"
      descriptionOf="issuerName"
    />
  );
});

export const UnitOfMeasurePicker = observer(function UnitOfMeasurePicker(
  props: PickerProps<'unit-of-measure'>,
) {
  const options = useService(UnitOptions);

  return <RecordPicker {...props} model="unit-of-measure" from={options.unitsOfMeasure} labelOf="name" />;
});

export const ServiceTypeUnitOfMeasurePicker = observer(function ServiceTypeUnitOfMeasurePicker(
  props: PickerProps<'service-type-unit-of-measure'>,
) {
  const options = useService(UnitOptions);

  return (
    <RecordPicker
      {...props}
      model="service-type-unit-of-measure"
      from={options.billableUnits}
      labelOf="label"
    />
  );
});
