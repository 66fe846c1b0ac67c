import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { CrewClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import type { Maybe } from '@lib/values/presence';
import { observer } from 'mobx-react-lite';

interface Props {
  resourceClassificationId: Maybe<string>;
  /** Called with the name of the chosen classification. */
  onName: (name: string) => void;
}

/** Names a cost of labor or equipment after one of the crew's classifications. */
export const CrewClassificationSelect = observer(function CrewClassificationSelect({
  resourceClassificationId,
  onName,
}: Props) {
  const store = useService(Store);
  const resource = store
    .peek('project-resource-classification', resourceClassificationId)
    ?.name?.toLowerCase();
  if (resource !== 'labor' && resource !== 'equipment') return null;

  return (
    <CrewClassificationPicker
      crewType={resource}
      label="Name it after"
      value={null}
      blankLabel="A crew classification"
      onChange={(id: string) => onName(store.peek(`${resource}-classification`, id)?.name ?? '')}
    />
  );
});
