import { Btn } from '@ui/buttons/btn';
import { SaveMark } from '@ui/inputs/save-mark';
import { observer } from 'mobx-react-lite';
import type { PlanEditState } from './plan-edit-state';
import { PostActions } from './post-actions';

export const SaveBar = observer(function SaveBar({ state }: { state: PlanEditState }) {
  const { manualSaveTask, saveState } = state;

  return (
    <div className="ml-auto flex items-center gap-2 max-sm:contents">
      <SaveMark state={saveState} />
      {saveState === 'idle' && (
        <span className="mr-1 text-xs text-ink-subtle max-sm:order-last max-sm:-mt-1 max-sm:w-full">
          Changes are saved as you make them.
        </span>
      )}
      <Btn
        variant="primary"
        isPending={manualSaveTask.isRunning}
        onClick={() => manualSaveTask.start({ to: '~job-production-plans.show' })}
      >
        Done
      </Btn>
      <PostActions plan={state.props.plan} saveAndGo={manualSaveTask.start} />
    </div>
  );
});
