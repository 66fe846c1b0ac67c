import { useNavigate } from '@core/router/use-route';
import type { Contractor } from '@records/organizations/contractor';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { SAVE_LABELS } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

export const ContractorForm = observer(function ContractorForm({ contractor }: { contractor: Contractor }) {
  const navigate = useNavigate();

  const form = useForm({
    model: contractor,
    afterSubmit: () => navigate('~contractors.show', { params: { contractor_id: contractor.id } }),
  });

  return (
    <Form
      form={form}
      {...SAVE_LABELS}
      onCancel={() => navigate(contractor.id ? '~contractors.show' : '~contractors')}
    >
      <FormSection>
        <TextInput {...form.field('name')} takesFocus />
      </FormSection>
    </Form>
  );
});
