import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { MaterialRequirement } from './bill-of-materials-calculator';

interface Props {
  from: Loadable<readonly MaterialRequirement[]>;
  emptyTitle: string;
  /** The types that `from` has looked up. If the server does not list some of them, the table says that they are missing. */
  typeIds: readonly string[];
}

/** Lists the raw materials that mixes take from the stockpiles or add to them. */
export const RawMaterialsTable = observer(function RawMaterialsTable({ from, emptyTitle, typeIds }: Props) {
  const store = useService(Store);
  const missing = typeIds.filter((id) => !store.peek('material-type', id));
  const gap = missing.length > 0 && `${countOf(missing.length, 'planned material')} could not be found`;

  return (
    <LoadedItems from={from} empty={{ title: gap || emptyTitle, isCompact: true }}>
      {(rows) => (
        <>
          <DataTable
            title="Raw Materials"
            rows={rows}
            rowKey={({ materialType }) => materialType?.id ?? ''}
            columns={[
              {
                header: 'Material',
                value: ({ materialType }) => materialType?.displayName ?? 'Unknown material',
              },
              {
                header: 'Change in stock (tons)',
                type: 'number',
                value: ({ tons }) => tons,
                format: { format: '0,0.0' },
              },
            ]}
          />
          {gap && <p className="text-xs text-ink-subtle">{gap}</p>}
        </>
      )}
    </LoadedItems>
  );
});
