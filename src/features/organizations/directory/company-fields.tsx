import { addressField } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { AlertBox } from '@ui/alerts/alert-box';
import type { FormController } from '@ui/forms/form-controller';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import type { CompanyValues, OrganizationApplication } from './organization-application';

interface Props {
  form: FormController<CompanyValues, string>;
  application: OrganizationApplication;
}

/** The name and address of a new company. They are locked once it exists, because a change would not reach it. */
export const CompanyFields = observer(function CompanyFields({ form, application }: Props) {
  const isCreated = application.organizationId !== null;
  const isDisabled = isCreated || form.isSubmitting;

  return (
    <>
      {isCreated && !form.isSubmitting && (
        <AlertBox tone="green" title={`${form.model.companyName} has been created`}>
          Its further details are not all saved yet.
        </AlertBox>
      )}

      <TextInput {...form.field('companyName')} isDisabled={isDisabled} takesFocus />
      <AddressPicker
        {...addressField(form, 'companyAddress', { label: 'Address' })}
        isDisabled={isDisabled}
      />
    </>
  );
});
