import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { materialTypeSearch } from '@lib/hauling/searches';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { isBlank, type Maybe } from '@lib/values/presence';
import { MaterialSiteOptions } from '@records/option-lists/material-site-options';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Offered {
  readonly id: string;
  readonly displayName: Maybe<string>;
  readonly fullyQualifiedName: Maybe<string>;
}

interface Props {
  /** The types not to offer. */
  existingIds: readonly string[];
  /** The sites where the design applies. */
  siteIds: readonly string[];
  onPick: (materialTypeId: string) => void;
}

const SELECT_PROPS = {
  label: 'Add a component',
  isLabelHidden: true,
  blankLabel: 'Add a component',
  value: null,
  className: 'min-w-48 flex-1',
};

/**
 * Adds a component to a mix. The user can pick it from the generic types, from any supplier's, or from those of the design's
 * sites.
 */
export const ComponentPicker = observer(function ComponentPicker(props: Props) {
  const [source, setSource] = useState('generic');
  const { generic } = useService(MaterialTypeOptions);

  return (
    <div className="flex flex-wrap items-start gap-2">
      <BtnGrp
        aria-label="Source of components"
        options={[
          { value: 'generic', label: 'Generic' },
          { value: 'supplier', label: 'Supplier' },
          { value: 'site', label: 'Site', isDisabled: props.siteIds.length === 0 },
        ]}
        selected={source}
        onSelect={(picked: string) => setSource(picked)}
      />
      {source === 'generic' && <ListedTypePicker {...props} from={generic} />}
      {source === 'supplier' && <SupplierTypePicker {...props} />}
      {source === 'site' && <SiteTypePicker {...props} />}
    </div>
  );
});

const ListedTypePicker = observer(function ListedTypePicker({
  from,
  existingIds,
  onPick,
}: Props & { from: Loadable<readonly Offered[]> }) {
  const [query, setQuery] = useState('');
  const types = from.value ?? [];

  return (
    <Select<string>
      {...SELECT_PROPS}
      {...loadingProps(from)}
      options={optionsOf(isBlank(query) ? types : materialTypeSearch(types, query), existingIds)}
      onSearch={setQuery}
      onChange={onPick}
    />
  );
});

const SiteTypePicker = observer(function SiteTypePicker(props: Props) {
  const sites = useService(MaterialSiteOptions);

  const types = useComputedTask(props.siteIds, function* (siteIds) {
    const supplied: Offered[] = [];
    for (const id of siteIds) supplied.push(...(yield* sites.findRecord(id)).supplyMaterialTypes);

    return uniqBy(supplied, 'id');
  });

  return <ListedTypePicker {...props} from={types} />;
});

const SupplierTypePicker = observer(function SupplierTypePicker({ existingIds, onPick }: Props) {
  const options = useService(MaterialTypeOptions);
  const { branchId } = useService(NavHierarchy);

  const { records, ...search } = useServerSearch(
    function* (typed) {
      const q = typed.replaceAll(':', ' ').toLowerCase();
      // On the administrators' pages there is no branch, so the search covers the types of all suppliers.
      const types = yield* options.search({
        q,
        ...(branchId && { broker: branchId }),
        has_material_supplier: true,
      });

      return sortBy(types, 'fullyQualifiedName').filter((type) => type.searchString.includes(q));
    },
    { minLength: 1, loadsAll: false, debounce: 500 },
  );

  return (
    <Select<string>
      {...SELECT_PROPS}
      {...search}
      options={optionsOf(records, existingIds)}
      onChange={onPick}
    />
  );
});

function optionsOf(types: readonly Offered[], existingIds: readonly string[]) {
  return types
    .filter(({ id }) => !existingIds.includes(id))
    .map((type) => ({
      value: type.id,
      label: type.displayName || (type.fullyQualifiedName ?? ''),
      description: type.fullyQualifiedName,
    }));
}
