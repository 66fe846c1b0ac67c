import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { humanize } from '@lib/text/casing';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { sourcesOf } from '@records/inventory/inventory-change';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { FORECAST_INCLUDES, useAwaitedForecasts } from '../use-awaited-forecasts';

export const InventoryChangeView = observer(function InventoryChangeView() {
  const formatDateTime = useFormatDateTime();
  const { timeZoneId: timeZone } = useService(NavHierarchy);

  const changes = useQueryAll('inventory-change', {
    filter: { id: useParam('inventory_change_id') },
    include: FORECAST_INCLUDES,
  });
  useAwaitedForecasts(changes.value);

  return (
    <PageLayout title="Forecast" icon="trend-up">
      <LoadedItems from={changes} empty={{ icon: 'trend-up', title: 'This forecast does not exist' }}>
        {([change]) =>
          change && (
            <div className="grid grid-cols-1 gap-4">
              <Card title="Details">
                <CardRow label="Site">{change.materialSite?.name}</CardRow>
                <CardRow label="Material">{change.materialType?.displayName}</CardRow>
                <CardRow label="Until">{formatDateTime(change.estimateAt, 'lll', { timeZone })}</CardRow>
                <CardRow label="Starting tons">
                  {formatNumber(change.startingAmountTons, { type: 'default' })}
                </CardRow>
                <CardRow label="Ending tons">
                  {formatNumber(change.endingAmountTons, { type: 'default' })}
                </CardRow>
                <CardRow label="Calculated">
                  {formatDateTime(change.calculatedAt, 'lll', { timeZone })}
                </CardRow>
              </Card>
              <DataTable
                title="Movements"
                emptyText="No movements"
                rows={change.details}
                columns={[
                  {
                    header: 'Time',
                    value: (each) => each.transaction_at,
                    cell: (each) => formatDateTime(each.transaction_at, 'lll', { timeZone }),
                  },
                  {
                    header: 'Source',
                    value: (each) =>
                      uniq(sourcesOf(each).map(({ source_kind }) => humanize(source_kind))).join(', '),
                  },
                  {
                    header: 'Tons',
                    type: 'number',
                    format: { type: 'default' },
                    value: (each) => toNumber(each.amount_tons),
                    total: 'sum',
                  },
                ]}
              />
            </div>
          )
        }
      </LoadedItems>
    </PageLayout>
  );
});
