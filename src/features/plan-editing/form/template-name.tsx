import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import type { PlanEditorProps } from '@features/plan-editing/editor/plan-editor';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

const TYPING_PAUSE_MS = 3000;

/** Saves once the typing has paused, or sooner when the field is left or goes away. */
export const TemplateName = observer(function TemplateName({ plan }: PlanEditorProps) {
  const field = useAutosaveField(plan, 'templateName');

  const pauseTask = useTask({ policy: 'restartable' }, function* () {
    yield* sleep(TYPING_PAUSE_MS);
    field.onCommit?.();
  });

  function setTemplateName(name: string) {
    field.onChange(name);
    pauseTask.start();
  }

  return <TextInput {...field} onChange={setTemplateName} />;
});
