import type { RecordOf } from '@core/store/record-types';
import { saveValues } from '@data/persistence/save-values';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';

interface Props {
  shift: RecordOf<'job-schedule-shift'>;
  isDisabled?: boolean;
}

export const DispatchInstructionsEditor = observer(function DispatchInstructionsEditor({
  shift,
  isDisabled,
}: Props) {
  return (
    <InlineEditor<string | null>
      label="Dispatch instructions"
      value={shift.dispatchInstructions ?? null}
      isDisabled={isDisabled}
      save={(dispatchInstructions) => saveValues(shift, { dispatchInstructions })}
    >
      {(field) => <TextArea {...field} />}
    </InlineEditor>
  );
});
