import { useService } from '@core/services/use-service';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import type { MaterialSite } from '@records/sites/material-site';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { observer } from 'mobx-react-lite';

interface Props {
  site: MaterialSite;
  /** Whether to offer generic types as well as the supplier's own. */
  offersGeneric: boolean;
}

const LISTS = [
  { name: 'supplyMaterialTypes', label: 'Supplies' },
  { name: 'dumpMaterialTypes', label: 'Takes in' },
] as const;

/** Edits the lists of materials that a site sells and takes in. */
export const TypeChoices = observer(function TypeChoices({ site, offersGeneric }: Props) {
  const { forSupplier, generic } = useService(MaterialTypeOptions);
  const own = forSupplier(site.materialSupplierId);

  const offered = [...(own.value ?? []), ...((offersGeneric && generic.value) || [])];
  const source = offersGeneric && !own.isLoading && own.errors.length === 0 ? generic : own;

  return LISTS.map(({ name, label }) => {
    // Archived types that were chosen earlier stay in the list, so that the user can remove them.
    const types = uniqBy([...offered.filter((type) => !type.isArchived), ...site[name]], 'id');

    return (
      <MultiSelect<string>
        key={name}
        label={label}
        {...loadingProps(source)}
        options={sortBy(types, 'fullyQualifiedName').map((type) => ({
          value: type.id,
          label: type.displayName || (type.name ?? ''),
          description: type.fullyQualifiedName,
        }))}
        value={site.idsOf(name)}
        onChange={(ids) => site.setIdsOf(name, ids)}
      />
    );
  });
});
