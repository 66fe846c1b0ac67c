import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Filter, FilterInputProps } from '@ui/filters/filter';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const JobSiteSelect = observer(function JobSiteSelect(props: FilterInputProps) {
  const { branchId } = useService(NavHierarchy);
  const queryAll = useService(QueryAll);
  const sites = useComputedTask(branchId, function* (broker) {
    return yield* queryAll.perform('job-site', { filter: { broker }, sort: 'name' });
  });

  return <Select {...props} {...loadingProps(sites)} options={idOptions(sites.value ?? [], 'name')} />;
});

/** Chooses among the branch's job sites, whoever works on them. */
export const jobSiteFilter = (filter: Filter): Filter => ({
  input: (props) => <JobSiteSelect {...props} />,
  ...filter,
});
