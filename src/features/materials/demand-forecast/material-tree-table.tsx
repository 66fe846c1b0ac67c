import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { Table } from '@ui/tables/table';
import { Cell, HeaderCell, Row, TableHeader } from '@ui/tables/table-parts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { MaterialQuantity } from './material-quantities';
import { byJob, materialQuantitiesTree, type MaterialTreeNode } from './material-tree';
import { TONS } from './raw-materials-table';

interface TreeRow {
  key: string;
  label: string;
  depth: number;
  isJob?: boolean;
  quantities: readonly MaterialQuantity[];
}

interface Props {
  label: string;
  quantities: readonly MaterialQuantity[];
  dates: readonly Day[];
  showsJobs: boolean;
}

/** Shows tons by day. A base material unfolds to its types, and a type to its jobs. */
export const MaterialTreeTable = observer(function MaterialTreeTable({
  label,
  quantities,
  dates,
  showsJobs,
}: Props) {
  const rows = rowsOf(materialQuantitiesTree(quantities), 0).filter(({ isJob }) => showsJobs || !isJob);
  const days = dates.length > 1 ? dates : [];

  return (
    <Table aria-label={label} size="sm">
      <TableHeader>
        <Row>
          <HeaderCell>Material</HeaderCell>
          <HeaderCell type="number">Tons</HeaderCell>
          {days.map((day) => (
            <HeaderCell key={day} type="number">
              {formatDay(day, 'ddd M/D')}
            </HeaderCell>
          ))}
        </Row>
      </TableHeader>

      <tbody>
        {rows.map((row) => (
          <Row
            key={row.key}
            className={cn(row.depth === 0 && 'font-semibold', row.isJob && 'text-ink-muted')}
          >
            <Cell className="sm:w-96">
              <div
                className="max-w-52 truncate sm:max-w-88"
                style={{ paddingLeft: `${row.depth * 0.75}rem` }}
              >
                {row.label}
              </div>
            </Cell>
            <Cell align="right">{tonsOf(row.quantities)}</Cell>
            {days.map((day) => (
              <Cell key={day} align="right">
                {tonsOf(row.quantities.filter(({ plan }) => plan.startOn === day))}
              </Cell>
            ))}
          </Row>
        ))}
      </tbody>
    </Table>
  );
});

function rowsOf(nodes: readonly MaterialTreeNode<MaterialQuantity>[], depth: number): TreeRow[] {
  return nodes.flatMap(({ fullyQualifiedName: key, materialQuantities, ownQuantities, children }) => {
    const parentPrefix = key.slice(0, key.lastIndexOf(':') + 1);
    const name = ownQuantities[0]?.materialType.displayName || key;

    return [
      {
        key,
        label: name.startsWith(parentPrefix) ? name.slice(parentPrefix.length) : name,
        depth,
        quantities: materialQuantities,
      },
      ...byJob(ownQuantities).map((quantities) => ({
        key: `${key} ${quantities[0].plan.id}`,
        label: formatJobName(quantities[0].plan),
        depth: depth + 1,
        isJob: true,
        quantities,
      })),
      ...rowsOf(children, depth + 1),
    ];
  });
}

function tonsOf(quantities: readonly MaterialQuantity[]): string {
  return quantities.length > 0 ? formatNumber(sumBy(quantities, 'tons'), TONS) : '';
}
