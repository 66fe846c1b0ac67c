import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { RadioGroup } from '@ui/inputs/radio-group';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextArea } from '@ui/inputs/text-area';
import { idOptions, keyOptions } from '@ui/selects/option';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { FeedbackFormFeedback, FeedbackFormReason } from './records/shift-feedback-form';

const RATINGS = [1, 2, 3, 4, 5].map((value) => ({ value, label: `${value} ★` }));

interface Callbacks {
  afterSave: () => void;
  afterCancel: () => void;
}

interface Props extends Callbacks {
  /** The feedback to edit. */
  id?: string;
  /** The working shift, for a new feedback. */
  tenderJobScheduleShiftId?: string;
}

interface Editable {
  feedback: FeedbackFormFeedback;
  reasons: readonly FeedbackFormReason[];
}

class FeedbackToEdit extends ViewState<Props> {
  private feedback: FeedbackFormFeedback | undefined;

  override setUp(): void {
    this.onDestroy(() => this.discard());
  }

  readonly editable = computedTask(
    this,
    () => [this.props.id, this.props.tenderJobScheduleShiftId] as const,
    function* ([id, tenderJobScheduleShiftId]): Flow<Editable> {
      const store = this.use(Store);
      const type = 'shift-feedback.form.shift-feedback';

      const [reasons, stored] = yield* all([
        this.use(QueryAll).perform('shift-feedback.form.shift-feedback-reason'),
        id ? store.find(type, id, { reload: true, include: 'reason,tender-job-schedule-shift' }) : null,
      ]);

      this.discard();
      this.feedback =
        stored ?? store.create(type, { tenderJobScheduleShiftId, createdById: this.use(SessionUser).userId });

      // Feedback with a bot's reason is created only by the server.
      return { feedback: this.feedback, reasons: reasons.filter(({ hasBot }) => !hasBot) };
    },
  );

  private discard(): void {
    if (this.feedback?.hasDirtyAttributesOrRelationships && !this.feedback.isSaving) this.feedback.rollback();
  }
}

export const ShiftFeedbackForm = observer(function ShiftFeedbackForm(props: Props) {
  const { editable } = useViewState(FeedbackToEdit, props);

  return (
    <Loaded from={editable}>
      {(loaded) => (
        <FeedbackFields
          key={loaded.feedback.clientId}
          {...loaded}
          afterSave={props.afterSave}
          afterCancel={props.afterCancel}
        />
      )}
    </Loaded>
  );
});

const FeedbackFields = observer(function FeedbackFields({
  feedback,
  reasons,
  afterSave,
  afterCancel,
}: Editable & Callbacks) {
  const form = useForm({ model: feedback, afterSubmit: afterSave });

  const kinds = uniq(compact(reasons.map((reason) => reason.kind))).toSorted();
  const [kind, setKind] = useState(feedback.reason?.kind ?? (kinds.includes('driver') ? 'driver' : kinds[0]));
  const offered = sortByDescending(
    reasons.filter((reason) => reason.kind === kind),
    'defaultRating',
  );

  return (
    <Form form={form} errorHeading="Error sending feedback" onCancel={afterCancel}>
      <FormSection>
        <SegmentedInput
          label="About"
          options={keyOptions(kinds)}
          value={kind}
          onChange={(chosen) => {
            setKind(chosen);
            feedback.reasonId = null;
          }}
        />
        <RadioGroup<string>
          {...form.field('reasonId', { label: 'Reason' })}
          options={idOptions(offered, 'name')}
          onChange={(id) =>
            offered.filter((reason) => reason.id === id).forEach((reason) => feedback.chooseReason(reason))
          }
        />
        <SegmentedInput<number> {...form.field('rating')} options={RATINGS} />
        <TextArea {...form.field('note')} />
      </FormSection>
    </Form>
  );
});
