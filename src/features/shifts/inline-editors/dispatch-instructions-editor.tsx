import type { RecordOf } from '@core/store/record-types';
import { saveValues } from '@data/persistence/save-values';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';

type Shift = Props['shift'];

interface Props {
  /** A planned shift, or a board's copy of one. */
  shift: RecordOf<'job-schedule-shift' | 'shift-management.shift-candidates.job-schedule-shift'>;
}

export const DispatchInstructionsEditor = observer(function DispatchInstructionsEditor({ shift }: Props) {
  return (
    <InlineEditor<string | null>
      label="Dispatch instructions"
      value={shift.dispatchInstructions ?? null}
      save={(dispatchInstructions) => saveValues<Shift>(shift, { dispatchInstructions })}
    >
      {(field) => <TextArea {...field} />}
    </InlineEditor>
  );
});
