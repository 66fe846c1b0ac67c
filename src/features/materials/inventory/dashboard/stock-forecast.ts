import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { inZone } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { InventoryChange } from '@records/inventory/inventory-change';
import type { MaterialSite } from '@records/sites/material-site';

const FORECAST_TAKES_MS = 5000;

const CHANGE_INCLUDES = [
  'material-site',
  'material-type',
  'most-recent-inventory-estimate',
  'most-recent-inventory-estimate.material-site',
  'most-recent-inventory-estimate.material-type',
].join(',');

const ESTIMATE_INCLUDES =
  'material-site,material-type,material-site.material-supplier,material-type.material-supplier';

interface ForecastProps {
  supplierId: string;
  typeId: string;
  siteId: string;
  /** How far ahead the forecast reaches, and how far back it is shown. */
  max: number;
  min: number;
  unit: 'hours' | 'days';
}

/** The forecasts of one material. Where none is recent it asks for some, and looks again until they are there. */
export class StockForecast extends ViewState<ForecastProps> {
  readonly changes = modelTask(this, function* (): Flow<InventoryChange[]> {
    if (!this.props.typeId) return [];

    for (;;) {
      const changes = yield* this.loadChanges();
      const since = this.ago(this.props.max);
      if (changes.some(({ estimateAt }) => estimateAt && estimateAt >= since)) return changes;

      yield* this.requestForecasts();
      yield* sleep(FORECAST_TAKES_MS);
    }
  });

  override setUp(): void {
    this.watch(
      () => JSON.stringify(this.props),
      () => this.changes.start(),
    );
  }

  get sites(): MaterialSite[] {
    const estimates = compact(
      (this.changes.value ?? []).map(({ mostRecentInventoryEstimate }) => mostRecentInventoryEstimate),
    );
    return sortBy(uniqBy(compact(estimates.map(({ materialSite }) => materialSite)), 'id'), 'name');
  }

  ago(count: number): Date {
    return inZone(this.use(Clock).now(), 'utc')
      .minus({ [this.props.unit]: count })
      .toJSDate();
  }

  private loadChanges() {
    const { supplierId, typeId, siteId } = this.props;

    return this.use(QueryAll).perform('inventory-change', {
      filter: {
        materialSupplier: supplierId,
        materialType: typeId,
        ...(siteId && { materialSite: siteId }),
      },
      include: CHANGE_INCLUDES,
    });
  }

  private *requestForecasts(): Flow {
    const { supplierId, typeId, siteId, max } = this.props;
    const estimateAt = this.ago(-max);
    let siteIds = [siteId];

    if (!siteId) {
      const estimates = yield* this.use(QueryAll).perform('inventory-estimate', {
        filter: { materialType: typeId, materialSupplier: supplierId },
        include: ESTIMATE_INCLUDES,
      });
      siteIds = uniq(compact(estimates.map(({ materialSiteId }) => materialSiteId)));
    }

    for (const materialSiteId of siteIds)
      yield* saveValues(
        this.use(Store).create('inventory-change', { materialTypeId: typeId, materialSiteId, estimateAt }),
      );
  }
}
