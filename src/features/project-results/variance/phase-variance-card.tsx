import { Indented } from '@features/projects/figures/indented';
import { Card } from '@ui/cards/card';
import { Table } from '@ui/tables/table';
import { Cell, HeaderCell, Row, TableHeader } from '@ui/tables/table-parts';
import { Fragment, type ReactNode } from 'react';
import { ItemVarianceCell, ResourceVarianceCell } from './item-variance-cell';
import type { PhaseRevenueItemVariance, PhaseVariance } from './phase-variances';
import type { Variance } from './variance-line';

interface Props {
  phase: PhaseVariance;
  /** The names of the compared sets. */
  names: readonly string[];
  shown: readonly number[];
  isShowingCostItems: boolean;
}

/** Shows a phase's revenue items, and the costs of each by resource, compared with the base set. */
export function PhaseVarianceCard({ phase, names, shown, isShowingCostItems }: Props) {
  const lineOf = (key: string, depth: number, name: string, cell: (index: number) => ReactNode) => (
    <Row key={key} className={depth === 0 ? 'font-medium' : undefined}>
      <Cell>
        <Indented depth={depth}>{name}</Indented>
      </Cell>
      {shown.map((index) => (
        <Cell key={index} align="right">
          {cell(index)}
        </Cell>
      ))}
    </Row>
  );
  const itemLine = (key: string, depth: number, item: Variance) =>
    lineOf(key, depth, item.name, (index) => <ItemVarianceCell {...{ item, index }} />);

  const linesOf = (item: PhaseRevenueItemVariance) => {
    const grouped = new Set(item.phaseResourceItems.flatMap(({ costItems }) => costItems));

    return (
      <Fragment key={item.id}>
        {itemLine('item', 0, item.variance)}
        {item.phaseResourceItems.map(({ name, costItems }) => (
          <Fragment key={name}>
            {lineOf(name, 1, name, (index) => (
              <ResourceVarianceCell items={costItems} index={index} />
            ))}
            {isShowingCostItems && costItems.map((cost, place) => itemLine(`${name} ${place}`, 2, cost))}
          </Fragment>
        ))}
        {item.phaseCostItems
          .filter((cost) => !grouped.has(cost))
          .map((cost, place) => itemLine(`other ${place}`, 1, cost))}
      </Fragment>
    );
  };

  return (
    <Card title={phase.name}>
      <Table aria-label={`Variance of ${phase.name}`} size="sm">
        <TableHeader>
          <tr>
            <HeaderCell>Item</HeaderCell>
            {shown.map((index) => (
              <HeaderCell key={index} type="number">
                {names[index]}
              </HeaderCell>
            ))}
          </tr>
        </TableHeader>
        <tbody>{phase.phaseRevenueItems.map(linesOf)}</tbody>
      </Table>
    </Card>
  );
}
