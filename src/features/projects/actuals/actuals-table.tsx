import type { RecordOf } from '@core/store/record-types';
import { isListed } from '@data/loading/record-list';
import { formatDollars, formatInUnit, formatUnitPrice } from '@features/projects/figures/figure-formats';
import { Indented } from '@features/projects/figures/indented';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { costItemLines, isOfResource } from '@records/project-items/cost-item-groups';
import { useMedia } from '@ui/layout/use-media';
import { EmptyState } from '@ui/states/empty-state';
import { Table } from '@ui/tables/table';
import { alignOf, Cell, HeaderCell, Row, TableHeader } from '@ui/tables/table-parts';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { CostItemActualSource } from './cost-item-actual-source';

type CostActual = RecordOf<'project-phase-cost-item-actual'>;

interface Props {
  label: string;
  costItems: readonly RecordOf<'project-phase-cost-item'>[];
  costItemActuals: readonly CostActual[];
  /** If given, only the costs of this resource show. */
  resourceClassification?: Maybe<RecordOf<'project-resource-classification'>>;
  hiddenColumns?: readonly string[];
  isInset?: boolean;
}

interface ActualsColumn {
  title: string;
  type?: 'number';
  isFinancial?: boolean;
  /** If true, a narrow screen shows the value under the cost item's name instead. */
  isWideOnly?: boolean;
  cell: (actual: CostActual) => ReactNode;
}

const visibilityOf = ({ isWideOnly }: ActualsColumn) => (isWideOnly ? 'not-print:max-md:hidden' : undefined);

/** The columns after "Cost Item". */
const COLUMNS: readonly ActualsColumn[] = [
  { title: 'Source', isWideOnly: true, cell: (actual) => <CostItemActualSource actual={actual} /> },
  {
    title: 'Rev. Date',
    isWideOnly: true,
    cell: (actual) => formatDay(actual.projectPhaseRevenueItemActual?.revenueDate, 'll'),
  },
  { title: 'Cost Code', isWideOnly: true, cell: (actual) => actual.projectPhaseCostItem?.costCode?.code },
  {
    title: 'Quantity',
    type: 'number',
    cell: (actual) => formatInUnit(actual.quantity, actual.projectPhaseCostItem?.unitOfMeasure),
  },
  {
    title: 'Price / Unit',
    isWideOnly: true,
    type: 'number',
    isFinancial: true,
    cell: (actual) => formatUnitPrice(actual.pricePerUnit),
  },
  { title: 'Cost', type: 'number', isFinancial: true, cell: (actual) => formatCurrency(actual.costAmount) },
];

/** Lists the actual costs of cost items, in the same groups as their estimates. */
export const ActualsTable = observer(function ActualsTable(props: Props) {
  const { label, resourceClassification, hiddenColumns = [], isInset } = props;
  const allowFinancials = useAllowFinancials();
  const { isXs, isSm } = useMedia();

  const columns = COLUMNS.filter(
    ({ title, isFinancial }) => !hiddenColumns.includes(title) && (allowFinancials || !isFinancial),
  );
  const byItem = groupToMap(
    props.costItemActuals.filter(isListed),
    (actual) => actual.projectPhaseCostItemId,
  );
  const actualsOf = (items: Props['costItems']) => items.flatMap(({ id }) => byItem.get(id) ?? []);
  const totalCellsOf = (items: Props['costItems']) =>
    columns.map((column) => (
      <Cell key={column.title} align={alignOf(column)} className={visibilityOf(column)}>
        {column.title === 'Cost' && formatDollars(sumBy(actualsOf(items), 'costAmount'))}
      </Cell>
    ));

  const costItems = props.costItems.filter(
    (item) => byItem.has(item.id) && isOfResource(item, resourceClassification),
  );
  if (costItems.length === 0) return <EmptyState isCompact title="No costs are recorded" />;

  return (
    <Table aria-label={label} size="sm" isInset={isInset}>
      <TableHeader>
        <tr>
          <HeaderCell>Cost Item</HeaderCell>
          {columns.map((column) => (
            <HeaderCell key={column.title} type={column.type} className={visibilityOf(column)}>
              {column.title}
            </HeaderCell>
          ))}
        </tr>
      </TableHeader>

      <tbody>
        {costItemLines(costItems).map(({ key, depth, group, costItem }) =>
          group ? (
            <Row key={key} className="font-medium">
              <Cell>
                <Indented depth={depth}>{group.name}</Indented>
              </Cell>
              {totalCellsOf(group.costItems)}
            </Row>
          ) : (
            actualsOf([costItem]).map((actual) => (
              <Row key={`actual ${actual.id}`}>
                <Cell>
                  <Indented depth={depth}>
                    {costItem.projectCostClassification?.name}
                    {(isXs || isSm) && (
                      <span className="text-xs text-ink-muted">
                        <Facts
                          of={columns.filter((each) => each.isWideOnly).map((each) => each.cell(actual))}
                        />
                      </span>
                    )}
                  </Indented>
                </Cell>
                {columns.map((column) => (
                  <Cell key={column.title} align={alignOf(column)} className={visibilityOf(column)}>
                    {column.cell(actual)}
                  </Cell>
                ))}
              </Row>
            ))
          ),
        )}

        {allowFinancials && (
          <Row isSummary>
            <Cell>Total</Cell>
            {totalCellsOf(costItems)}
          </Row>
        )}
      </tbody>
    </Table>
  );
});
