import { useNavigate } from '@core/router/use-route';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { CostCode } from '@records/cost-codes/cost-code';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { draftOf } from '@ui/forms/draft';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Switch } from '@ui/inputs/switch';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

interface Props {
  costCode?: CostCode;
  /** The customer or trucker that gets a new code. */
  owner?: { customerId: string } | { truckerId: string };
  /** The first value of a new code's field. */
  code?: string;
}

/** Uses rules of its own. The record's rules also demand a customer, and a description that no other code has. */
class CostCodeDraft extends draftOf('cost-code', ['code', 'description', 'isActive'], {
  from: ({ costCode, code }: Props) => costCode ?? { code },
  defaults: () => ({ isActive: true }),
}) {
  readonly isNew = !this.props.costCode;

  readonly validations: Validations = validations(this, () => ({
    code: validates.presence({ message: 'Code cannot be blank' }),
  }));

  *save(): Flow {
    const costCode = this.props.costCode ?? this.use(Store).create('cost-code', this.props.owner);

    yield* saveValues(costCode, this.changesTo(costCode));
  }
}

export const CostCodeForm = observer(function CostCodeForm(props: Props) {
  const { costCode } = props;
  const navigate = useNavigate();
  const toList = () => navigate('~cost-codes');
  const form = useForm({ model: useViewState(CostCodeDraft, props), afterSubmit: toList });

  return (
    <Form
      form={form}
      onCancel={toList}
      deletion={
        costCode && (
          <DeleteBtn
            model={costCode}
            label="Delete"
            size="base"
            afterDestroy={() => navigate('~cost-codes', { replace: true })}
          />
        )
      }
    >
      <FormSection>
        <TextInput {...form.field('code')} takesFocus={!costCode} />
        <TextInput {...form.field('description')} />
        <Switch
          {...form.field('isActive')}
          hint={
            costCode &&
            'Switch this off once the code is no longer used. If you delete it, past invoices no longer name it.'
          }
        />
      </FormSection>
    </Form>
  );
});
