import { useNavigate } from '@core/router/use-route';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { CompanyFields } from '@features/organizations/directory/company-fields';
import { OrganizationApplication } from '@features/organizations/directory/organization-application';
import { CUSTOMER } from '@session/navigation/perspectives';
import { addressValues } from '@ui/addresses/address-field';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { CustomerSetUp, type NewCustomerRecords } from './customer-set-up';
import { RateAgreementTemplatePicker } from './rate-agreement-template-picker';

export const CustomerForm = observer(function CustomerForm({ branch, ledgerEntry }: NewCustomerRecords) {
  const application = useViewState(OrganizationApplication, { kind: 'customer', brokerId: branch.id });
  const setUp = useViewState(CustomerSetUp, { branch, ledgerEntry });
  const navigate = useNavigate();

  const form = useForm({
    model: useFormValues({ companyName: '', ...addressValues(null, 'companyAddress') }),
    rules: () => ({ companyName: validates.presence(), companyAddress: validates.presence() }),
    isNew: application.organizationId === null,
    beforeValidate: () => setUp.checkExternalId(),

    *submit(company): Flow<string> {
      const accountingNumber = ledgerEntry.externalAccountingBrokerCustomerId;
      const customerId = yield* application.submit(company);
      yield* setUp.applyTo(customerId, accountingNumber);

      return customerId;
    },

    afterSubmit: (_company, customerId) => navigate(CUSTOMER, { params: { customer_id: customerId } }),
  });

  const externalId = form.fieldOf(ledgerEntry, 'externalAccountingBrokerCustomerId', {
    label: 'Accounting number',
    alwaysDisplayValidation: true,
  });

  return (
    <Form form={form} onCancel={() => navigate('~customers')}>
      <FormSection>
        <CompanyFields form={form} application={application} />
      </FormSection>

      <FormSection title="Billing">
        <TextInput
          {...externalId}
          error={setUp.skipExternalIdCheck ? undefined : externalId.error}
          hint="The customer's number in the branch's accounting system."
        />
        {externalId.error && (
          <Checkbox {...form.fieldOf(setUp, 'skipExternalIdCheck', { label: 'Use this number anyway' })} />
        )}
        <RateAgreementTemplatePicker
          {...form.fieldOf(setUp, 'rateAgreementTemplate', { label: 'Rate agreement' })}
          hint="The new customer gets a copy of it."
        />
      </FormSection>

      <FormSection title="Crews">
        <Checkbox
          {...form.fieldOf(setUp, 'canManageCrewRequirements', { label: 'Manage crew requirements' })}
          hint="Its plans can call for people and equipment as well as trucks."
        />
      </FormSection>
    </Form>
  );
});
