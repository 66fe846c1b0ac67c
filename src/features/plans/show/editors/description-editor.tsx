import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { ModelPersistence } from '@data/persistence/model-persistence';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';

const TYPING_PAUSE = 500;

type Risk = RecordOf<'job-production-plan-safety-risk'>;

interface DescriptionEditorProps {
  planId: string;
  label: string;
  /** Without one, the first text creates it. */
  risk?: Risk;
}

export class DescriptionEditorState extends ViewState<DescriptionEditorProps> {
  @tracked accessor description = this.props.risk?.description ?? '';

  private risk = this.props.risk;

  readonly setDescriptionTask = task(this, { policy: 'restartable' }, function* (text: string): Flow {
    this.description = text;

    if (text.trim()) yield* sleep(TYPING_PAUSE);
    this.storeTask.start();
  });

  /** Leaving the field does not wait for the pause, which leaving the page would cut short. */
  readonly commit = (): void => {
    this.setDescriptionTask.cancelAll();
    this.storeTask.start();
  };

  /** One at a time, so that a text typed after a blank finds the record gone and makes a new one. */
  private readonly storeTask = task(this, { policy: 'keepLatest' }, function* (): Flow {
    const description = this.description.trim();
    if (description === (this.risk?.description ?? '')) return;

    if (description) {
      const risk =
        this.risk ??
        this.use(Store).create('job-production-plan-safety-risk', { jobProductionPlanId: this.props.planId });
      this.risk = yield* saveValues(risk, { description });
    } else if (this.risk) {
      const { isSuccessful } = yield* this.use(ModelPersistence).destroyRecords({ models: this.risk });
      if (isSuccessful) this.risk = undefined;
    }
  });
}

/** A text that saves itself. Emptying it removes its record. */
export const DescriptionEditor = observer(function DescriptionEditor(props: DescriptionEditorProps) {
  const editor = useViewState(DescriptionEditorState, props);

  return (
    <TextArea
      label={props.label}
      isLabelHidden
      rows={1}
      placeholder="Describe a risk"
      takesFocus={!props.risk}
      value={editor.description}
      onChange={editor.setDescriptionTask.start}
      onCommit={editor.commit}
    />
  );
});
