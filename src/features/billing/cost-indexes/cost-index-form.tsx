import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import type { CostIndex } from '@records/rates/cost-index';
import { SessionUser } from '@session/user/session-user';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { draftOf } from '@ui/forms/draft';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

interface Props {
  costIndex?: CostIndex;
  /** The branch of a new index. Without one it serves all branches. */
  brokerId?: Maybe<string>;
  /** Called after the save, or when the user cancels. */
  onDone: () => void;
  afterDestroy?: () => void;
}

class CostIndexDraft extends draftOf('cost-index', ['name', 'description', 'url'], {
  from: ({ costIndex }: Props) => costIndex,
}) {
  readonly isNew = !this.props.costIndex;

  readonly validations: Validations = validations(this, () => ({
    name: validates.presence({ message: 'Name cannot be blank' }),
    branch: this.use(SessionUser).isNotAdmin && validates.presence({ message: 'Branch cannot be blank' }),
  }));

  get branch(): Maybe<string> {
    return (this.props.costIndex ?? this.props).brokerId;
  }

  *save(): Flow {
    const index = this.props.costIndex ?? this.use(Store).create('cost-index', { brokerId: this.branch });

    yield* saveValidValues(index, this.changesTo(index));
  }
}

export const CostIndexForm = observer(function CostIndexForm(props: Props) {
  const { costIndex, onDone, afterDestroy } = props;
  const form = useForm({ model: useViewState(CostIndexDraft, props), afterSubmit: onDone });

  return (
    <Form
      form={form}
      onCancel={onDone}
      deletion={
        costIndex && <DeleteBtn model={costIndex} label="Delete" size="base" afterDestroy={afterDestroy} />
      }
    >
      <FormSection>
        <TextInput {...form.field('name', { label: 'Cost Index Name' })} takesFocus={!costIndex} />
        <TextInput {...form.field('description')} />
        <TextInput {...form.field('url', { label: 'URL' })} hint="Where its values are published." />
      </FormSection>
    </Form>
  );
});
