import { latLngOf } from '@platform/maps/geometry';
import type { JobSite } from '@records/jobs/job-site';
import { addressField, readAddress } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { Btn } from '@ui/buttons/btn';
import type { FormController } from '@ui/forms/form-controller';
import { observer } from 'mobx-react-lite';

/** The address field of a job site's form. If it is blank, a button fills in the customer's address. */
export const JobSiteAddress = observer(function JobSiteAddress({ form }: { form: FormController<JobSite> }) {
  const { address, customer } = form.model;
  const field = addressField(form, 'address');
  const ofCustomer = customer && readAddress(customer, 'companyAddress');

  return (
    <div className="grid grid-cols-1 gap-1.5">
      <AddressPicker {...field} startsAt={ofCustomer && latLngOf(ofCustomer.coordinates)} />

      {!address && ofCustomer?.address && (
        <Btn
          variant="ghost"
          size="sm"
          icon="customer"
          className="justify-self-start"
          onClick={() => field.onChange(ofCustomer)}
        >
          Use the customer's address
        </Btn>
      )}
    </div>
  );
});
