import { useService } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { useRecord } from '@data/loading/use-record';
import { useNewRecord } from '@data/persistence/use-new-record';
import { Store } from '@data/store/store';
import { addDays } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import type { JobSite } from '@records/jobs/job-site';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { type ClearableProps, pickHandler } from '@ui/inputs/input-props';
import { TextInput } from '@ui/inputs/text-input';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';
import { JobSiteAddress } from './job-site-address';

const MOST_OFFERED = 50;
const RECENT_DAYS = 15;

interface OfCustomer {
  customerId: Maybe<string>;
  /** If true, the list starts with all sites where work was done in the last two weeks. */
  offersRecent?: boolean;
}

/** Chooses one of the customer's active job sites, by id. The user can also add a new site. */
export const JobSitePicker = observer(function JobSitePicker(props: ClearableProps<string> & OfCustomer) {
  const { customerId, value, offersRecent } = props;
  const queryAll = useService(QueryAll);
  const today = useService(NavHierarchy).today;
  const store = useService(Store);
  const added = useNewRecord('job-site');

  const { records, ...search } = useServerSearch(
    (q) => {
      const filter = { customer: customerId, 'is-active': true };
      const sort = '-created-at';
      if (!offersRecent)
        return store.query('job-site', { filter: { ...filter, q }, sort, page: { limit: MOST_OFFERED } });

      const narrowing = q ? { q } : { 'active-since': addDays(today, -RECENT_DAYS) };
      return queryAll.perform('job-site', { filter: { ...filter, ...narrowing }, sort });
    },
    { minLength: 1, debounce: offersRecent ? 400 : undefined },
  );

  return (
    <>
      <Select<string>
        {...props}
        {...search}
        showResultCount={records.length < MOST_OFFERED}
        options={records.map((site) => ({
          value: site.id,
          label: site.name ?? '',
          description: site.address,
        }))}
        selectedLabel={useRecord('job-site', value)?.name}
        onCreate={(name) => added.open({ customerId, name })}
      />

      {added.record && (
        <NewJobSiteDialog site={added.record} afterSave={pickHandler(props)} onClose={added.close} />
      )}
    </>
  );
});

interface DialogProps {
  site: JobSite;
  afterSave: (id: string) => void;
  onClose: () => void;
}

const NewJobSiteDialog = observer(function NewJobSiteDialog({ site, afterSave, onClose }: DialogProps) {
  const form = useForm({
    model: site,
    afterSubmit() {
      afterSave(site.id);
      onClose();
    },
  });

  return (
    <FormDialog
      form={form}
      title="New Job Site"
      submitLabel="Save and Add To Plan"
      submittingLabel="Saving"
      onClose={onClose}
    >
      <TextInput {...form.field('name')} takesFocus />
      <JobSiteAddress form={form} />

      <FormGrid columns={2}>
        <TextInput {...form.field('externalJobNumber')} />
        <TextInput {...form.field('phoneNumber')} type="tel" />
      </FormGrid>
    </FormDialog>
  );
});
