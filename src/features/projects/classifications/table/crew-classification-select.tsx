import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import {
  EquipmentClassificationPicker,
  LaborClassificationPicker,
} from '@features/record-controls/pickers/classification-pickers';
import type { Maybe } from '@lib/values/presence';
import { observer } from 'mobx-react-lite';

interface Props {
  resourceClassificationId: Maybe<string>;
  /** Receives the name of the chosen class of crew. */
  onName: (name: string) => void;
}

/** For a cost of labor or equipment: names it after a class of the crew. */
export const CrewClassificationSelect = observer(function CrewClassificationSelect({
  resourceClassificationId,
  onName,
}: Props) {
  const store = useService(Store);
  const resource = store
    .peek('project-resource-classification', resourceClassificationId)
    ?.name?.toLowerCase();
  const props = { label: 'Name it after', value: null, blankLabel: 'A crew classification' };

  if (resource === 'labor')
    return (
      <LaborClassificationPicker
        {...props}
        onChange={(id: string) => onName(store.peek('labor-classification', id)?.name ?? '')}
      />
    );

  if (resource === 'equipment')
    return (
      <EquipmentClassificationPicker
        {...props}
        onChange={(id: string) => onName(store.peek('equipment-classification', id)?.name ?? '')}
      />
    );

  return null;
});
