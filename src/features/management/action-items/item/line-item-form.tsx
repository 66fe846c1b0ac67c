import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { memberChoices } from '@features/management/assignees/member-options';
import { Btn } from '@ui/buttons/btn';
import { draftOf } from '@ui/forms/draft';
import { Form } from '@ui/forms/form';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

interface Props {
  item: RecordOf<'action-item'>;
  /** The line to edit. Without one, the form stays open for one new line after another. */
  lineItem?: RecordOf<'action-item-line-item'>;
  onDone?: () => void;
}

const QUERY = { include: 'responsible-person,action-item,action-item.action-item-line-items' };

class LineItemDraft extends draftOf('action-item-line-item', ['title', 'responsiblePersonId'], {
  from: ({ lineItem }: Props) => lineItem,
}) {
  readonly isNew = !this.props.lineItem;

  @tracked private accessor isAdding = false;

  readonly validations: Validations = validations(this, () => ({
    title: !this.isAdding && validates.presence({ message: 'Must be present.' }),
  }));

  *save(): Flow {
    const { lineItem } = this.props;

    if (lineItem) yield* saveValidValues(lineItem, this.changesTo(lineItem), QUERY);
    else yield* this.add();
  }

  /** Empties the title field at once, so that the user can type the next one. If the server refuses, the title returns. */
  private *add(): Flow {
    const { values } = this;
    const line = this.use(Store).create('action-item-line-item', {
      actionItemId: this.props.item.id,
      status: 'open',
    });

    this.isAdding = true;
    this.title = '';
    try {
      yield* saveValues(line, values, QUERY);
      this.responsiblePersonId = null;
    } catch (failure) {
      this.title = [values.title, this.title].filter(Boolean).join(' ');
      throw failure;
    } finally {
      this.isAdding = false;
    }
  }
}

export const LineItemForm = observer(function LineItemForm(props: Props) {
  const { item, lineItem, onDone } = props;
  const form = useForm({ model: useViewState(LineItemDraft, props), afterSubmit: () => onDone?.() });

  return (
    <Form form={form} label={lineItem ? 'Edit line item' : 'New line item'} className="gap-2" footer={null}>
      <div className="flex flex-wrap items-start gap-2">
        {/* The field for new lines is never disabled. Otherwise, it would lose the focus before the user types the next line. */}
        <TextInput
          {...form.field('title')}
          isDisabled={!!lineItem && form.isSubmitting}
          isLabelHidden
          placeholder="Add a step"
          takesFocus={!!lineItem}
          className="min-w-48 grow-3 basis-0"
        />
        <Select
          {...form.field('responsiblePersonId', { label: 'Responsible for the step' })}
          isLabelHidden
          options={memberChoices(item.teamMemberOptions)}
          selectedLabel={lineItem?.responsiblePerson?.name}
          blankLabel="Anyone"
          isClearable
          className="min-w-40 grow basis-0"
        />
        {onDone && <Btn onClick={onDone}>Cancel</Btn>}
        <SubmitButton
          form={form}
          variant="secondary"
          submitLabel={lineItem ? 'Update' : 'Add'}
          submittingLabel={lineItem ? 'Updating' : 'Adding'}
        />
      </div>
    </Form>
  );
});
