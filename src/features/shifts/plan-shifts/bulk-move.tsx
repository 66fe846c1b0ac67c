import { NumberInput } from '@ui/inputs/number-input';
import { ApplyBtn, ApplyScope } from '@ui/overlays/apply-btn';
import { observer } from 'mobx-react-lite';
import type { ShiftListState } from './shift-list-state';

export const BulkMove = observer(function BulkMove({ state }: { state: ShiftListState }) {
  return (
    // A form, so that Enter presses "Move". The list shows the new times before that, as if they were saved.
    <form className="flex items-center gap-2" onSubmit={(event) => event.preventDefault()}>
      <ApplyScope>
        <NumberInput
          label="Minutes to move by"
          isLabelHidden
          size="sm"
          placeholder="±15"
          suffix="min"
          allowsNegative
          value={state.moveMinutes}
          onChange={(minutes) => (state.moveMinutes = minutes)}
          className="w-24"
        />
        <ApplyBtn
          type="submit"
          size="sm"
          isDisabled={!state.moveMinutes}
          isPending={state.moveTask.isRunning}
          onClick={state.moveTask.start}
        >
          Move
        </ApplyBtn>
      </ApplyScope>
    </form>
  );
});
