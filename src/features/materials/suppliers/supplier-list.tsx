import type { PagedLoadable } from '@core/tasks/loadable';
import type { MaterialSupplier } from '@records/materials/material-supplier';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import type { FilteredScreen } from '@ui/filters/filtered-screen';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

interface Props {
  screen: FilteredScreen;
  from: PagedLoadable<MaterialSupplier>;
  showsBranch?: boolean;
}

export const SupplierList = observer(function SupplierList({ screen, from, showsBranch }: Props) {
  return (
    <LoadedList
      aria-label="Material suppliers"
      from={from}
      empty={emptyOrNoMatches(screen, {
        icon: 'material-supplier',
        title: 'No active material suppliers',
        description: 'A supplier runs the plants and quarries from which jobs get their material.',
      })}
    >
      {(supplier) => (
        <ListItem
          link={{
            to: MATERIAL_SUPPLIER,
            params: { branch_id: supplier.brokerId ?? '', material_supplier_id: supplier.id },
          }}
          title={supplier.name}
          subtitle={showsBranch ? supplier.broker?.companyName : supplier.phoneNumberFormatted}
          aside={supplier.isActive ? supplier.externalMaterialSupplierId : <Badge>Inactive</Badge>}
        />
      )}
    </LoadedList>
  );
});
