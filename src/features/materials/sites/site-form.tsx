import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { trySave } from '@data/persistence/try-save';
import { PlanMaterialRules } from '@features/materials/suppliers/plan-material-rules';
import { MemberPicker } from '@features/record-controls/pickers/people-pickers';
import { MaterialSiteOptions } from '@records/option-lists/material-site-options';
import type { MaterialSite } from '@records/sites/material-site';
import { addressField } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { followUp } from '@ui/forms/follow-up';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { SiteLink } from './site-link';
import { TypeChoices } from './type-choices';

export const SiteForm = observer(function SiteForm({ site }: { site: MaterialSite }) {
  const navigate = useNavigate();
  const siteOptions = useService(MaterialSiteOptions);
  const vendor = site.isNew || site.brokerVendor.isComputing ? undefined : site.brokerVendor.value;

  const form = useForm({
    model: site,
    *submit() {
      // The vendor ID is saved with the branch's vendor, and not with the site. If the server refuses it, the site is still
      // saved.
      const hasNumber =
        vendor?.hasDirtyAttributesOrRelationships && vendor.externalAccountingBrokerVendorId !== undefined;
      const savingNumber = hasNumber && trySave(vendor);

      // Starts both saves before waiting for either. If the user leaves the form, whatever was not sent yet is rolled back.
      yield* site.save();
      if (savingNumber) yield* savingNumber;
      yield* followUp(site, () => siteOptions.findRecord(site.id));
    },
    afterSubmit: () => navigate('~material-sites.show', { params: { material_site_id: site.id } }),
  });

  return (
    <Form
      form={form}
      submitLabel="Save"
      onCancel={() => navigate(site.id ? '~material-sites.show' : '~material-sites')}
    >
      <FormSection columns={2}>
        <TextInput {...form.field('name')} takesFocus={site.isNew} />
        <TextInput {...form.field('externalMaterialSiteId', { label: 'External ID' })} />
        <div className="col-span-full">
          <AddressPicker {...addressField(form, 'address')} />
        </div>
        <MemberPicker
          {...form.field('defaultOperationsContactId', { label: 'Operations contact' })}
          organization={{ type: 'material-supplier', id: site.materialSupplierId }}
          isClearable
        />
        {vendor && (
          <TextInput
            {...form.fieldOf(vendor, 'externalAccountingBrokerVendorId', { label: 'Vendor ID' })}
            hint="The site's number in the branch's accounting system."
          />
        )}
      </FormSection>

      <FormSection title="For drivers" columns={2}>
        <TextInput {...form.field('phoneNumber')} type="tel" />
        <TextInput {...form.field('cbChannel', { label: 'CB channel' })} />
        <TextArea {...form.field('notes')} className="col-span-full" />
      </FormSection>

      <FormSection title="Material types">
        <TypeChoices site={site} offersGeneric />
      </FormSection>

      <PlanMaterialRules form={form} of={site} />

      <FormSection
        title="Settings"
        description={
          site.parent && (
            <>
              A location of <SiteLink site={site.parent} />
            </>
          )
        }
      >
        <Checkbox
          {...form.field('isPortable')}
          hint="The plant moves between locations, of which one produces at a time."
        />
      </FormSection>
    </Form>
  );
});
