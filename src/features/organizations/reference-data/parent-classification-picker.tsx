import { useService } from '@core/services/use-service';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import type { EquipmentClassification } from '@records/equipment/equipment-classification';
import { ClassificationOptions } from '@records/option-lists/classification-options';
import type { BoundField } from '@ui/forms/bound-field';

type Props = BoundField<string | null> & { child: EquipmentClassification };

/** Chooses the class above `child`. Classes below `child` are left out, because they would form a circle. */
export function ParentClassificationPicker({ child, ...props }: Props) {
  return (
    <RecordPicker
      {...props}
      model="equipment-classification"
      from={useService(ClassificationOptions).equipment}
      labelOf="name"
      only={(candidate) => !candidate.isWithin(child)}
      blankLabel="None"
      isClearable
    />
  );
}
