import { useService } from '@core/services/use-service';
import { useFoundRecord } from '@data/loading/use-found-record';
import { Store } from '@data/store/store';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Filter, FilterInputProps } from '@ui/filters/filter';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';

const MOST_OFFERED = 50;

/** Chooses a job site. It offers the newest ones of the page's customer, or of all customers, and those that a search finds. */
const JobSiteSelect = observer(function JobSiteSelect(props: FilterInputProps) {
  const store = useService(Store);
  const { customerId } = useService(NavHierarchy);

  const { records, ...search } = useServerSearch(
    (q) =>
      store.query('job-site', {
        filter: { q, ...(customerId && { customer: customerId }) },
        sort: '-created-at',
        page: { limit: MOST_OFFERED },
      }),
    { minLength: 1 },
  );

  return (
    <Select<string>
      {...props}
      {...search}
      showResultCount={records.length < MOST_OFFERED}
      // Two towns may each have a site "Route 9".
      options={records.map((site) => ({
        value: site.id,
        label: site.name ?? '',
        description: site.address,
        isName: true,
      }))}
      selectedLabel={useFoundRecord('job-site', props.value).record?.name}
    />
  );
});

/** Filters a list or a report by one job site. */
export const jobSiteFilter = (filter: Filter): Filter => ({
  input: (props) => <JobSiteSelect {...props} />,
  ...filter,
});
