import { useService } from '@core/services/use-service';
import { mapLoadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { TotaledScenario } from '@records/projects/margin-scenario';
import { Btn } from '@ui/buttons/btn';
import { LoadedItems } from '@ui/states/loaded-items';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { describeRevenueItem, differenceShare, type MarginRow, marginRows } from './margin-rows';

interface Props {
  /** The names of the two scenarios that are compared. */
  labels: readonly [string, string];
  baseScenarios: readonly TotaledScenario[];
  comparedScenarios: readonly TotaledScenario[];
  onClose: () => void;
}

const DOLLARS = { type: 'number', format: { format: '$0,0' }, total: 'sum' } as const;

/** Shows how much more one scenario earns than another, by revenue item. */
export const MarginRevenueItems = observer(function MarginRevenueItems(props: Props) {
  const { labels, baseScenarios, comparedScenarios, onClose } = props;
  const queryAll = useService(QueryAll);
  const rows = marginRows(baseScenarios, comparedScenarios);

  const load = useComputedTask(
    rows.map(({ id }) => id),
    (ids) =>
      queryAll.byIds('project-revenue-item', ids, {
        include: 'revenue-classification,project',
      }),
  );
  const described = (row: MarginRow) => describeRevenueItem(load.value?.find(({ id }) => id === row.id));

  /** Returns four columns: both amounts, their difference, and the difference as a share of the first amount. */
  const columnsOf = (kind: 'Revenue' | 'Profit'): Column<MarginRow>[] => {
    const base = (row: MarginRow) => row[`baseScenario${kind}Amount`];
    const compared = (row: MarginRow) => row[`comparedScenario${kind}Amount`];

    return [
      { header: `${labels[0]} ${kind}`, ...DOLLARS, isWideOnly: true, value: base },
      { header: `${labels[1]} ${kind}`, ...DOLLARS, isWideOnly: true, value: compared },
      {
        header: `${kind} Difference`,
        ...DOLLARS,
        isWideOnly: kind === 'Revenue',
        value: (row) => base(row) - compared(row),
      },
      {
        header: `${kind} Share`,
        type: 'number',
        isWideOnly: kind === 'Revenue',
        format: { type: 'percentage' },
        value: (row) => differenceShare(base(row), compared(row)),
      },
    ];
  };

  return (
    <section aria-label={`${labels[0]} against ${labels[1]}`}>
      <div className="flex items-center justify-between gap-3 px-gutter py-2.5">
        <h3 className="font-semibold">
          {labels[0]} against {labels[1]}
        </h3>
        <Btn variant="ghost" size="sm" icon="times" aria-label="Close" onClick={onClose} />
      </div>
      <LoadedItems
        from={mapLoadable(load, () => rows)}
        empty={{ title: 'Nothing was earned', isCompact: true }}
      >
        {(shown) => (
          <DataTable
            aria-label="Margins by revenue item"
            size="sm"
            rows={shown}
            columns={[
              {
                header: 'Revenue Item',
                wraps: true,
                value: (row) => described(row).name,
                cell: (row) => (
                  <>
                    {described(row).name}
                    <span className="block text-xs text-ink-subtle">{described(row).projectName}</span>
                  </>
                ),
              },
              ...columnsOf('Revenue'),
              ...columnsOf('Profit'),
            ]}
          />
        )}
      </LoadedItems>
    </section>
  );
});
