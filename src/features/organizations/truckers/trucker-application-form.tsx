import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { CompanyFields } from '@features/organizations/directory/company-fields';
import { OrganizationApplication } from '@features/organizations/directory/organization-application';
import { isPresent } from '@lib/values/presence';
import { TRUCKER } from '@session/navigation/perspectives';
import { addressValues } from '@ui/addresses/address-field';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

const required = () => validates.presence({ message: 'required' });

interface Props {
  brokerId: string;
  /** A new entry in the branch's accounting. It is saved only if the user has typed a number for it. */
  vendor: RecordOf<'broker-vendor'>;
}

export const TruckerApplicationForm = observer(function TruckerApplicationForm({ brokerId, vendor }: Props) {
  const application = useViewState(OrganizationApplication, { kind: 'trucker', brokerId });
  const store = useService(Store);
  const navigate = useNavigate();

  const form = useForm({
    model: useFormValues({ companyName: '', ...addressValues(null, 'companyAddress') }),
    rules: () => ({ companyName: required(), companyAddress: required() }),
    isNew: application.organizationId === null,

    *submit(company): Flow<string> {
      const { externalAccountingBrokerVendorId, organization } = vendor;

      const truckerId = yield* application.submit(company);

      if (isPresent(externalAccountingBrokerVendorId)) {
        const partner = yield* store.find('trucker', truckerId, { reload: true, include: 'broker' });

        if (vendor.isDestroyed) {
          // The form has dropped its unsaved entry, because the user has left. This makes a new one.
          const entry = store.create('broker-vendor', { organization });
          yield* saveValues(entry, { externalAccountingBrokerVendorId, partner });
        } else {
          vendor.partner = partner;
          yield* vendor.save();
        }
      }

      return truckerId;
    },

    afterSubmit: (_company, truckerId) => navigate(TRUCKER, { params: { trucker_id: truckerId } }),
  });

  return (
    <Form form={form} onCancel={() => navigate('~truckers')}>
      <FormSection>
        <CompanyFields form={form} application={application} />
        <TextInput
          {...form.fieldOf(vendor, 'externalAccountingBrokerVendorId', { label: 'Vendor ID' })}
          hint="The trucker's number in the branch's accounting system."
        />
      </FormSection>
    </Form>
  );
});
