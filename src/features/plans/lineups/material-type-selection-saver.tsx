import { useService } from '@core/services/use-service';
import { UiStorage } from '@platform/storage/ui-storage';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { DEFAULT_MATERIAL_TYPES } from './default-material-types';

/** Offers to keep the chosen base materials as the default on this device, while they differ from it. */
export const MaterialTypeSelectionSaver = observer(function MaterialTypeSelectionSaver({
  selectedMaterialTypes: selected,
}: {
  selectedMaterialTypes: readonly string[];
}) {
  const storage = useService(UiStorage);
  const saved = storage.get<string[]>(DEFAULT_MATERIAL_TYPES) ?? [];
  if (saved.length === selected.length && selected.every((name) => saved.includes(name))) return null;

  return (
    <Btn variant="ghost" icon="star" onClick={() => storage.set(DEFAULT_MATERIAL_TYPES, selected)}>
      {selected.length > 0 ? 'Save materials as default' : 'Clear default materials'}
    </Btn>
  );
});
