import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addressField, addressValues } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

const required = () => validates.presence({ message: 'This field is required.' });

export const NewBranchForm = observer(function NewBranchForm() {
  const store = useService(Store);
  const navigate = useNavigate();

  const form = useForm({
    model: useFormValues({
      companyName: '',
      abbreviation: '',
      slackNtfyChannel: '',
      slackMeridaneChannel: '',
      ...addressValues(null, 'companyAddress'),
    }),
    rules: () => ({
      companyName: required(),
      abbreviation: required(),
      slackNtfyChannel: required(),
      slackMeridaneChannel: required(),
    }),
    isNew: true,
    submit: (values) => saveValues(store.create('broker'), values),
    afterSubmit: (_, branch) =>
      navigate('browse.branches.show.settings', { params: { branch_id: branch.id } }),
  });

  return (
    <Form form={form} onCancel={() => navigate('browse.branches')}>
      <FormSection columns={2}>
        <TextInput {...form.field('companyName')} takesFocus />
        <TextInput {...form.field('abbreviation')} />
        <AddressPicker
          {...addressField(form, 'companyAddress', { label: 'Address' })}
          className="col-span-full"
        />
      </FormSection>

      <FormSection title="Slack" columns={2}>
        <TextInput {...form.field('slackNtfyChannel', { label: 'Notification channel' })} />
        <TextInput {...form.field('slackMeridaneChannel', { label: 'Meridane channel' })} />
      </FormSection>
    </Form>
  );
});
