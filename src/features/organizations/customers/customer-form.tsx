import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { OrganizationApplication } from '@features/organizations/directory/organization-application';
import { CustomerOptions } from '@records/option-lists/customer-options';
import { CUSTOMER } from '@session/navigation/perspectives';
import { addressField, addressValues } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

export const CustomerForm = observer(function CustomerForm({ brokerId }: { brokerId: string }) {
  const application = useViewState(OrganizationApplication, { kind: 'customer', brokerId });
  const customerOptions = useService(CustomerOptions);
  const navigate = useNavigate();

  const form = useForm({
    model: useFormValues({ companyName: '', ...addressValues(null, 'companyAddress') }),
    rules: () => ({ companyName: validates.presence(), companyAddress: validates.presence() }),
    isNew: true,
    submit: (company) => application.submit(company),
    afterSubmit(_company, customerId) {
      customerOptions.forBranch(brokerId).refresh();
      navigate(CUSTOMER, { params: { customer_id: customerId } });
    },
  });

  return (
    <Form form={form} onCancel={() => navigate('~customers')}>
      <FormSection>
        <TextInput {...form.field('companyName')} takesFocus />
        <AddressPicker {...addressField(form, 'companyAddress', { label: 'Address' })} />
      </FormSection>
    </Form>
  );
});
