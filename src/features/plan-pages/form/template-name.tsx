import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

const TYPING_PAUSE_MS = 3000;

/** Saves after a pause in typing, or at once when the user leaves the field. */
export const TemplateName = observer(function TemplateName({ plan }: PlanEditorProps) {
  return <TextInput {...useAutosaveField(plan, 'templateName', { typingPause: TYPING_PAUSE_MS })} />;
});
