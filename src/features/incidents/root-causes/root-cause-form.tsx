import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { draftOf } from '@ui/forms/draft';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { ClosesByEscape } from '@ui/inline-editors/closes-by-escape';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

type RootCause = RecordOf<'root-cause'>;

interface Props {
  incident: RecordOf<'incident'>;
  /** The cause to edit. */
  cause?: RootCause;
  /** The cause that a new one explains. */
  parent?: RootCause;
  afterSave: (cause: RootCause) => void;
  onCancel: () => void;
}

class RootCauseDraft extends draftOf('root-cause', ['title', 'description'], {
  from: ({ cause }: Props) => cause,
}) {
  readonly isNew = !this.props.cause;
  readonly validations: Validations = validations(this, () => ({ title: validates.presence() }));

  *save(): Flow<RootCause> {
    const { incident, parent = null } = this.props;
    const cause = this.props.cause ?? this.use(Store).create('root-cause', { incident, rootCause: parent });

    return yield* saveValidValues(cause, this.changesTo(cause));
  }
}

export const RootCauseForm = observer(function RootCauseForm(props: Props) {
  const form = useForm({
    model: useViewState(RootCauseDraft, props),
    submit: (draft) => draft.save(),
    afterSubmit: (_draft, cause) => props.afterSave(cause),
  });

  return (
    <ClosesByEscape onClose={props.onCancel}>
      <Form form={form} label="Root cause" className="gap-3" onCancel={props.onCancel}>
        <TextInput
          {...form.field('title', { label: props.parent ? 'Why did that happen?' : 'Cause' })}
          takesFocus
        />
        <TextArea {...form.field('description')} rows={2} />
      </Form>
    </ClosesByEscape>
  );
});
