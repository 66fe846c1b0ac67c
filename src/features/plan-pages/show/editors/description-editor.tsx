import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';

const TYPING_PAUSE_MS = 500;

type Risk = RecordOf<'job-production-plan-safety-risk'>;

interface DescriptionEditorProps {
  planId: string;
  label: string;
  /** The risk to edit. Without one, the first text creates it. */
  risk?: Risk;
}

/** A text that saves itself. If the user empties it, its record is deleted. */
export const DescriptionEditor = observer(function DescriptionEditor({
  planId,
  label,
  risk,
}: DescriptionEditorProps) {
  const store = useService(Store);
  const stored = useRef(risk);
  // The server trims the text. Showing its version would remove the blank that the user has just typed.
  const [typedText, setText] = useState(risk?.description ?? '');
  const description = stored.current?.description ?? '';

  const field = useAutosave({
    label,
    value: typedText.trim() === description ? typedText : description,
    typingPause: TYPING_PAUSE_MS,
    *save(typed) {
      const next = typed.trim();

      if (next) {
        const record =
          stored.current ?? store.create('job-production-plan-safety-risk', { jobProductionPlanId: planId });
        if (next !== record.description) stored.current = yield* saveValues(record, { description: next });
      } else if (stored.current) {
        yield* stored.current.destroyRecord();
        stored.current = undefined;
      }

      setText(typed);
    },
  });

  return <TextArea {...field} isLabelHidden rows={1} placeholder="Describe a risk" takesFocus={!risk} />;
});
