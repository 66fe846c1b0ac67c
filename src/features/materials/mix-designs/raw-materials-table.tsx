import type { Loadable } from '@core/tasks/loadable';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { MaterialRequirement } from './bill-of-materials-calculator';

interface Props {
  from: Loadable<readonly MaterialRequirement[]>;
  emptyTitle: string;
}

/** Lists the raw materials that mixes take from the stockpiles or add to them. */
export const RawMaterialsTable = observer(function RawMaterialsTable({ from, emptyTitle }: Props) {
  return (
    <LoadedItems from={from} empty={{ title: emptyTitle, isCompact: true }}>
      {(rows) => (
        <DataTable
          title="Raw Materials"
          rows={rows}
          rowKey={({ materialType }) => materialType.id}
          columns={[
            { header: 'Material', value: ({ materialType }) => materialType.displayName },
            {
              header: 'Change in stock (tons)',
              type: 'number',
              value: ({ tons }) => tons,
              format: { format: '0,0.0' },
            },
          ]}
        />
      )}
    </LoadedItems>
  );
});
