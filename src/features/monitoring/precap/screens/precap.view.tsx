import { routeView } from '@core/router/route-view';
import { groupToMap } from '@lib/lists/group-by';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { pluralize } from '@lib/text/pluralize';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { unitTotals } from '@ui/tables/unit-totals';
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
  // Adds up each unit separately, because tons, loads and cubic yards cannot be added together.
  const ofUnits = [...groupToMap(rows, ({ unit }) => unit)].map(([unit, ofUnit]) => ({
    unit,
    total: sumBy(ofUnit, 'quantity'),
    groups: [...groupToMap(ofUnit, grouping.key).values()],
  }));
  const units = sortByDescending(ofUnits, 'total');
  const groups = units.flatMap(({ unit, total, groups: ofUnit }) =>
    ofUnit.map((group, index) => ({
      id: `${unit} ${index}`,
      name: grouping.name(group[0]) || 'Unknown',
      quantity: sumBy(group, 'quantity'),
      unit,
      share: total > 0 ? sumBy(group, 'quantity') / total : null,
      planCount: plansOf(group),
    })),
  );

  return (
    <>
      <Figures>
        {units.map(({ unit, total }) => (
          <CardCell key={unit} label={`Planned ${pluralize(unit)}`}>
            {formatNumber(total, { precision: 0 })}
          </CardCell>
        ))}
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
          { header: 'Quantity', type: 'number', value: ({ quantity }) => quantity, total: unitTotals },
          { header: 'Unit', value: ({ unit }) => unit },
          { header: 'Share', type: 'number', value: ({ share }) => share, format: { type: 'percentage' } },
        ]}
      />
    </>
  );
});
