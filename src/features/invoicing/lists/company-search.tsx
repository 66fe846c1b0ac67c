import { useService } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { useFoundRecord } from '@data/loading/use-found-record';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterInputProps } from '@ui/filters/filter';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';

const SEARCHES = {
  'trucker-lite': { sort: 'is-managed,company-name', fields: { truckers: 'company-name' } },
  'customer-lite': { sort: 'company-name', fields: { customers: 'company-name' } },
};

/** Finds one of the branch's truckers or customers by name. Typing clears the choice. */
export const CompanySearch = observer(function CompanySearch({
  type,
  ...props
}: FilterInputProps & { type: keyof typeof SEARCHES }) {
  const queryAll = useService(QueryAll);
  const { branchId } = useService(NavHierarchy);
  const { records, onSearch, ...search } = useServerSearch(
    (companyName) => queryAll.perform(type, { filter: { companyName, broker: branchId }, ...SEARCHES[type] }),
    { minLength: 2, loadsAll: false },
  );

  return (
    <Select<string>
      {...props}
      {...search}
      options={idOptions(records, 'companyName')}
      selectedLabel={useFoundRecord(type, props.value).record?.companyName}
      onSearch={(text) => {
        if (text && props.value) props.onChange(null);
        onSearch(text);
      }}
    />
  );
});
