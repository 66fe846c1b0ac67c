import { useService } from '@core/services/use-service';
import { PlanFilterDefaults } from '@features/plans/navigation/plan-filter-defaults';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';

interface Props {
  selectedMaterialTypes: readonly string[];
}

/** Offers to save the chosen base materials as the default on this device. Shows nothing if they are the default already. */
export const MaterialTypeSelectionSaver = observer(function MaterialTypeSelectionSaver({
  selectedMaterialTypes: selected,
}: Props) {
  const defaults = useService(PlanFilterDefaults);
  const saved = defaults.materialTypes;

  const isSaveable = saved.length !== selected.length || selected.some((name) => !saved.includes(name));
  if (!isSaveable) return null;

  return (
    <Btn variant="ghost" icon="star" onClick={() => (defaults.materialTypes = selected)}>
      {selected.length > 0 ? 'Save materials as default' : 'Clear default materials'}
    </Btn>
  );
});
