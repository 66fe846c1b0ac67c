import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { sortByDescending } from '@lib/lists/sort-by';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { ForecastItem } from '../forecast-item';
import { FORECAST_INCLUDES, useAwaitedForecasts } from '../use-awaited-forecasts';

/** Lists all forecasts of a supplier's stocks. The forecast that reaches furthest comes first. */
export const InventoryChangesView = observer(function InventoryChangesView() {
  const queryAll = useService(QueryAll);

  const changes = useComputedTask(useParam('material_supplier_id'), function* (supplierId) {
    const loaded = yield* queryAll.perform('inventory-change', {
      filter: { 'material-supplier': supplierId },
      include: FORECAST_INCLUDES,
    });
    return sortByDescending(loaded, 'estimateAt');
  });
  useAwaitedForecasts(changes.value);

  return (
    <PageLayout
      title="Forecasts"
      subtitle="How much of each material there will be"
      icon="trend-up"
      actions={
        <BtnLinkTo to="~material-site-material-type-inventory-forecast" icon="calculator">
          Inventory Estimator
        </BtnLinkTo>
      }
    >
      <LoadedList
        aria-label="Forecasts"
        from={changes}
        empty={{
          icon: 'trend-up',
          title: 'No forecasts yet',
          description: 'The Inventory Estimator asks the server how a stock will develop.',
        }}
      >
        {(change) => <ForecastItem change={change} namesStock />}
      </LoadedList>
    </PageLayout>
  );
});
