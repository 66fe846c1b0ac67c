import { errorObjectsOf } from '@core/errors/server-error';
import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CustomerVendorErrorLink } from './customer-vendor-error-link';

const NAMES_A_TRUCKER = /^[^#]*#\d+$/;

export const CustomerVendorForm = observer(function CustomerVendorForm({
  vendor,
}: {
  vendor: RecordOf<'customer-vendor'>;
}) {
  const flashMessages = useService(FlashMessages);
  const navigate = useNavigate();
  const [conflict, setConflict] = useState<string>();

  const form = useForm({
    model: vendor,
    beforeValidate: () => setConflict(undefined),
    *submit() {
      try {
        if (vendor.isNew || vendor.hasDirtyAttributesOrRelationships) yield* vendor.save();
        return true;
      } catch (failure) {
        const [error, ...others] = errorObjectsOf(failure);
        if (others.length > 0 || !NAMES_A_TRUCKER.test(error?.detail ?? '')) throw failure;

        setConflict(error?.detail);
        return false;
      }
    },
    afterSubmit(_vendor, isSaved) {
      if (!isSaved) return;

      flashMessages.success('Customer trucker updated');
      navigate('~truckers');
    },
  });

  return (
    <Form form={form} onCancel={() => navigate('~truckers')}>
      <FormSection>
        <TextInput
          {...form.field('externalAccountingCustomerVendorId', { label: 'Vendor ID' })}
          hint="The trucker's number in the customer's accounting system."
          takesFocus
        />
        {conflict && <CustomerVendorErrorLink model={vendor} errorStringMessage={conflict} />}
      </FormSection>
    </Form>
  );
});
