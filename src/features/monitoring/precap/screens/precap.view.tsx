import { routeView } from '@core/router/route-view';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { GROUPINGS, isGrouping } from '../groupings';
import type { PrecapMaterial } from '../records/precap-records';
import { PrecapRoute } from './precap.route';

export const PrecapView = routeView(PrecapRoute, ({ screen, modelTask }) => (
  <ReportPage
    title="Precap"
    subtitle="How much material these days' plans ask for"
    icon="material-type"
    toolbar={<ListFilters screen={screen} />}
    from={modelTask}
    isEmpty={(rows) => rows.length === 0}
    empty={{ title: 'No materials planned', description: 'Plans of these days have no materials yet.' }}
  >
    {(rows) => <Quantities rows={rows} groupBy={screen.groupBy} />}
  </ReportPage>
));

const plansOf = (rows: readonly PrecapMaterial[]) => uniq(rows.map((row) => row.jobProductionPlanId)).length;

const Quantities = observer(function Quantities({
  rows,
  groupBy,
}: {
  rows: readonly PrecapMaterial[];
  groupBy: string;
}) {
  const grouping = GROUPINGS[isGrouping(groupBy) ? groupBy : 'material'];
  const total = sumBy(rows, 'quantity');
  const groups = [...groupToMap(rows, grouping.key).values()].map((group, index) => ({
    id: String(index),
    name: grouping.name(group[0]) || 'Unknown',
    quantity: sumBy(group, 'quantity'),
    planCount: plansOf(group),
  }));

  return (
    <>
      <Figures>
        <CardCell label="Planned Quantity">{formatNumber(total, { precision: 0 })}</CardCell>
        <CardCell label="Plans">{String(plansOf(rows))}</CardCell>
      </Figures>
      <DataTable
        title="Planned Quantities"
        isExportable
        rows={groups}
        defaultSort={{ by: 'Quantity', direction: 'descending' }}
        columns={[
          { header: grouping.label, key: 'name', value: ({ name }) => name },
          { header: 'Plans', type: 'number', value: ({ planCount }) => planCount },
          { header: 'Quantity', type: 'number', value: ({ quantity }) => quantity, total: 'sum' },
          {
            header: 'Share',
            type: 'number',
            value: ({ quantity }) => (total > 0 ? quantity / total : null),
            format: { type: 'percentage' },
          },
        ]}
      />
    </>
  );
});
