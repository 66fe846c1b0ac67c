import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { type PickerProps, RecordPicker } from '@features/record-controls/pickers/record-picker';
import { sortByCharacterCode } from '@lib/lists/sort-by';
import { observer } from 'mobx-react-lite';

const REASON_TYPE = 'job-production-plan-cancellation-reason-type';

export const CancellationReasonTypeSelect = observer(function CancellationReasonTypeSelect(
  props: PickerProps<typeof REASON_TYPE>,
) {
  const queryAll = useService(QueryAll);

  const reasonTypes = useComputedTask(REASON_TYPE, function* (type) {
    return sortByCharacterCode(yield* queryAll.perform(type), 'name');
  });

  return (
    <RecordPicker
      {...props}
      model={REASON_TYPE}
      from={reasonTypes}
      labelOf="name"
      descriptionOf="description"
    />
  );
});
