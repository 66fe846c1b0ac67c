import { useService } from '@core/services/use-service';
import { useRecord } from '@data/loading/use-record';
import { Store } from '@data/store/store';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Filter, FilterInputProps } from '@ui/filters/filter';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';

const MOST_OFFERED = 50;

/** Offers the newest sites of the customer in view, or of all, and those that the user searches for. */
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
      options={idOptions(records, 'name')}
      selectedLabel={useRecord('job-site', props.value)?.name}
    />
  );
});

/** Narrows a list or a report to one job site. */
export const jobSiteFilter = (filter: Filter): Filter => ({
  input: (props) => <JobSiteSelect {...props} />,
  ...filter,
});
