import { useService } from '@core/services/use-service';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterInputProps } from '@ui/filters/filter';
import { observer } from 'mobx-react-lite';

/** A filter by base material, the top level of the material tree. */
export const BaseTypePicker = observer(function BaseTypePicker(props: FilterInputProps) {
  const types = useService(MaterialTypeOptions).baseTypesOfBranch(useService(NavHierarchy).branchId);

  return <RecordPicker {...props} model="material-type" from={types} labelOf="name" />;
});
