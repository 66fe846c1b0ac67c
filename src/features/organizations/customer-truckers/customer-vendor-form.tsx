import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { useNavigate } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { VendorIdHolderLink } from './vendor-id-holder-link';

/** An error such as "message#5", where 5 is the id of the trucker that has the number. */
const NUMBER_TAKEN_ERROR = /^([^#]*)#(\d+)$/;
const POINTER = '/data/attributes/external-accounting-customer-vendor-id';

export const CustomerVendorForm = observer(function CustomerVendorForm({
  vendor,
}: {
  vendor: RecordOf<'customer-vendor'>;
}) {
  const navigate = useNavigate();
  const [holderId, setHolderId] = useState<string>();

  const form = useForm({
    model: vendor,
    beforeValidate: () => setHolderId(undefined),
    *submit() {
      try {
        if (vendor.isNew || vendor.hasDirtyAttributesOrRelationships) yield* vendor.save();
      } catch (failure) {
        const [error, ...others] = errorObjectsOf(failure);
        const [, detail, truckerId] = NUMBER_TAKEN_ERROR.exec(error?.detail ?? '') ?? [];
        if (others.length > 0 || !detail) throw failure;

        setHolderId(truckerId);
        throw new ServerError([{ ...error, detail, source: { pointer: POINTER } }]);
      }
    },
    successMessage: 'Customer trucker updated',
    afterSubmit: () => navigate('~truckers'),
  });

  return (
    <Form form={form} submitLabel="Save" onCancel={() => navigate('~truckers')}>
      <FormSection>
        <TextInput
          {...form.field('externalAccountingCustomerVendorId', { label: 'Vendor ID' })}
          hint="The trucker's number in the customer's accounting system."
          takesFocus
        />
        {holderId && <VendorIdHolderLink customerId={vendor.organizationId} truckerId={holderId} />}
      </FormSection>
    </Form>
  );
});
