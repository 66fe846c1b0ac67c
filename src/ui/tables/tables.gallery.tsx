import { Card } from '@ui/cards/card';
import { OTHER_SCREEN, SAMPLE_PLANS } from '@ui/gallery/samples';
import { Specimen } from '@ui/gallery/specimen';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from './column';
import { DataTable } from './data-table';
import { Table } from './table';
import { Cell, HeaderCell, Row, TableHeader } from './table-parts';

const PLANS = SAMPLE_PLANS.map((plan) => {
  const tons = Number(plan.tons.replace(',', ''));
  return { ...plan, tons, cost: plan.status === 'cancelled' ? null : tons * 7.35 };
});

const COLUMNS: Column<(typeof PLANS)[number]>[] = [
  {
    header: 'Plan',
    value: (plan) => plan.name,
    cell: (plan) => <TextLink {...OTHER_SCREEN}>{plan.name}</TextLink>,
  },
  { header: 'Customer', value: (plan) => plan.customer },
  { header: 'Status', value: (plan) => plan.status, cell: (plan) => <StatusBadge status={plan.status} /> },
  { header: 'Tons', type: 'number', value: (plan) => plan.tons, format: { precision: 0 }, total: 'sum' },
  {
    header: 'Trucking',
    type: 'number',
    value: (plan) => plan.cost,
    format: { type: 'currency' },
    total: 'sum',
  },
];

export function Tables() {
  return (
    <>
      <Specimen title="Sorted, totalled and exportable" layout="bare">
        <DataTable
          title="Plans this week"
          isExportable
          showIndex
          rows={PLANS}
          columns={COLUMNS}
          defaultSort={{ by: 'Tons', direction: 'descending' }}
        />
      </Specimen>

      <Specimen title="Rows that unfold" layout="bare">
        <DataTable
          aria-label="Plans"
          rows={PLANS}
          columns={COLUMNS}
          details={{
            labelOf: (plan) => plan.name,
            render: (plan) => plan.cost !== null && <p>Hauled at $7.35 a ton.</p>,
          }}
        />
      </Specimen>

      <Specimen title="Empty" layout="bare">
        <DataTable rows={[]} columns={COLUMNS} emptyText="No plans this week" />
      </Specimen>

      <Specimen title="Composed by hand, small, in a card" layout="bare">
        <Card title="Loads by shift">
          <Table title="Loads by shift" isTitleHidden size="sm">
            <TableHeader>
              <tr>
                <HeaderCell>Plant</HeaderCell>
                <HeaderCell type="number">Day</HeaderCell>
                <HeaderCell type="number">Night</HeaderCell>
              </tr>
            </TableHeader>
            <tbody>
              <Row>
                <Cell>Fairmont</Cell>
                <Cell type="number" value={84}>
                  84
                </Cell>
                <Cell type="number" value={31}>
                  31
                </Cell>
              </Row>
              <Row tone="orange">
                <Cell>Millbrook</Cell>
                <Cell colSpan={2} align="right">
                  Down for repairs
                </Cell>
              </Row>
            </tbody>
          </Table>
        </Card>
      </Specimen>
    </>
  );
}
