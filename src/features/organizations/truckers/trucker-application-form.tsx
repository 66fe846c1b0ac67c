import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { OrganizationApplication } from '@features/organizations/directory/organization-application';
import { isPresent } from '@lib/values/presence';
import { TruckerOptions } from '@records/option-lists/trucker-options';
import { TRUCKER } from '@session/navigation/perspectives';
import { addressField, addressValues } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

const required = () => validates.presence({ message: 'required' });

export const TruckerApplicationForm = observer(function TruckerApplicationForm({
  brokerId,
}: {
  brokerId: string;
}) {
  const application = useViewState(OrganizationApplication, { kind: 'trucker', brokerId });
  const store = useService(Store);
  const truckerOptions = useService(TruckerOptions);
  const navigate = useNavigate();

  const form = useForm({
    model: useFormValues({
      companyName: '',
      externalAccountingBrokerVendorId: '',
      ...addressValues(null, 'companyAddress'),
    }),
    rules: () => ({ companyName: required(), companyAddress: required() }),
    isNew: application.organizationId === null,
    *submit({ externalAccountingBrokerVendorId, ...company }) {
      const truckerId = yield* application.submit(company);
      truckerOptions.forBranch(brokerId).refresh();

      if (isPresent(externalAccountingBrokerVendorId)) {
        const trucker = yield* store.find('trucker', truckerId, { reload: true, include: 'broker' });
        const vendor = store.create('broker-vendor', { organization: trucker.broker, partner: trucker });

        yield* saveValues(vendor, { externalAccountingBrokerVendorId });
      }

      return truckerId;
    },
    afterSubmit: (_values, truckerId) => navigate(TRUCKER, { params: { trucker_id: truckerId } }),
  });

  // Once the trucker exists, a change of its name or address here would be lost.
  const lacksOnlyVendorId = application.organizationId !== null;

  return (
    <Form form={form} onCancel={() => navigate('~truckers')}>
      <FormSection>
        {lacksOnlyVendorId ? (
          <p>
            <strong className="font-semibold">{form.model.companyName}</strong> has been created. Its vendor
            ID is still to be saved.
          </p>
        ) : (
          <>
            <TextInput {...form.field('companyName')} takesFocus />
            <AddressPicker {...addressField(form, 'companyAddress', { label: 'Address' })} />
          </>
        )}
        <TextInput
          {...form.field('externalAccountingBrokerVendorId', { label: 'Vendor ID' })}
          hint="The trucker's number in the branch's accounting system."
        />
      </FormSection>
    </Form>
  );
});
