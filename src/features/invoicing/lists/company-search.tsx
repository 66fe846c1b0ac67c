import { useService } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { useRecord } from '@data/loading/use-record';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterInputProps } from '@ui/filters/filter';
import { RecordSelect } from '@ui/selects/record-select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';

const SEARCHES = {
  'trucker-lite': { sort: 'is-managed,company-name', fields: { truckers: 'company-name' } },
  'customer-lite': { sort: 'company-name', fields: { customers: 'company-name' } },
};

/** Finds one of the branch's truckers or customers by name. Typing clears the choice. */
export const CompanySearch = observer(function CompanySearch({
  type,
  value,
  onChange,
  ...props
}: FilterInputProps & { type: keyof typeof SEARCHES }) {
  const queryAll = useService(QueryAll);
  const { branchId } = useService(NavHierarchy);
  const selected = useRecord(type, value);
  const search = useServerSearch(
    (companyName) => queryAll.perform(type, { filter: { companyName, broker: branchId }, ...SEARCHES[type] }),
    { minLength: 2, loadsAll: false },
  );

  return (
    <RecordSelect
      {...props}
      {...search}
      labelOf="companyName"
      value={selected}
      onChange={(company: typeof selected | null) => onChange(company?.id ?? null)}
      onSearch={(text) => {
        if (text && value) onChange(null);
        search.onSearch(text);
      }}
    />
  );
});
