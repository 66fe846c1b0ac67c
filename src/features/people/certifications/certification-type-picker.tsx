import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { type PickerProps, RecordPicker } from '@features/record-controls/pickers/record-picker';
import { sortBy } from '@lib/lists/sort-by';
import { observer } from 'mobx-react-lite';

/** Chooses one of the branch's certification types, by id. */
export const CertificationTypePicker = observer(function CertificationTypePicker(
  props: PickerProps<'certification-type'>,
) {
  const queryAll = useService(QueryAll);

  const types = useComputedTask(useParam('branch_id'), function* (broker) {
    return sortBy(yield* queryAll.perform('certification-type', { filter: { broker } }), 'name');
  });

  return <RecordPicker {...props} model="certification-type" from={types} labelOf="name" />;
});
