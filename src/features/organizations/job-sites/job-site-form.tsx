import { useLink } from '@core/router/use-link';
import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { ApprovalProcessSelect } from '@features/record-controls/pickers/approval-process-select';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { JobSite } from '@records/jobs/job-site';
import { followUp } from '@ui/forms/follow-up';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { followPin } from './follow-pin';
import { JobSiteAddress } from './job-site-address';
import { TiedMaterialSite } from './tied-material-site';

export const JobSiteForm = observer(function JobSiteForm({ site }: { site: JobSite }) {
  const flashMessages = useService(FlashMessages);
  const navigate = useNavigate();
  const canPlan = useLink({ to: '~job-production-plans.new' }) !== null && site.isActive;

  const { addressLatitude, addressLongitude } = site;
  const [formerPin] = useState({ addressLatitude, addressLongitude });

  const form = useForm({
    model: site,
    *submit(_site, action): Flow<unknown> {
      const changes = site.changedAttributes();
      const isMoved = !site.isNew && !!(changes.addressLatitude ?? changes.addressLongitude);

      yield* site.save();
      if (isMoved) yield* followPin(site, formerPin);
      // Reloads the site, because the server works out some fields only after the save.
      if (action !== 'plan') yield* followUp(site, () => site.reload());
      return site;
    },
    afterSubmit(_site, _saved, action) {
      if (action === 'plan') {
        flashMessages.success('Job Site saved!');
        navigate('~job-production-plans.new', { query: { selectedJobSiteId: site.id } });
      } else {
        navigate('~job-sites.show', { params: { job_site_id: site.id } });
      }
    },
  });

  return (
    <Form
      form={form}
      submitLabel="Save"
      onCancel={() => navigate(site.id ? '~job-sites.show' : '~job-sites')}
      secondaryActions={
        canPlan && (
          <SubmitButton form={form} action="plan" variant="secondary" submitLabel="Save and New Plan" />
        )
      }
    >
      <FormSection>
        <TextInput {...form.field('name')} takesFocus={site.isNew} />
        <JobSiteAddress form={form} />
        <TiedMaterialSite form={form} />
      </FormSection>

      <FormSection title="Details" columns={2}>
        <TextInput {...form.field('externalJobNumber')} />
        <TextInput {...form.field('phoneNumber')} type="tel" />
        <TextArea {...form.field('notes')} className="col-span-full" />
      </FormSection>

      <FormSection title="Settings">
        <ApprovalProcessSelect
          {...form.field('defaultTimeCardApprovalProcess')}
          blankLabel="Same as the customer"
          isClearable
        />
        <Checkbox {...form.field('isStockpiling')} hint="Material is stored here for later use." />
        <Checkbox {...form.field('isActive')} hint="Inactive job sites are left out of the list." />
      </FormSection>
    </Form>
  );
});
