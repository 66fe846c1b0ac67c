import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { inZone } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { InventoryChange } from '@records/inventory/inventory-change';
import type { MaterialSite } from '@records/sites/material-site';

const LOOK_AGAIN_MS = 5000;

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
  /** How far ahead the forecast reaches. */
  max: number;
  unit: 'hours' | 'days';
}

/** The forecasts of one material. Where none is recent it asks for some, and looks again until they are worked out. */
export class StockForecast extends ViewState<ForecastProps> {
  /** Nobody has estimated this material at any site, so there is nothing to start from. */
  @tracked accessor lacksEstimates = false;

  readonly changes = modelTask(this, function* (): Flow<InventoryChange[]> {
    if (!this.props.typeId) return [];

    const changes = yield* this.loadChanges();
    if (this.recent(changes).length === 0) yield* this.requestForecasts();
    else this.lacksEstimates = false;

    return changes;
  });

  private readonly followTask = task(this, { policy: 'restartable' }, function* () {
    yield* poll(this, { every: LOOK_AGAIN_MS }, () => {
      this.changes.reload();
      return this.changes.wait();
    });
  });

  override setUp(): void {
    this.watch(
      () => JSON.stringify(this.props),
      () => this.changes.start(),
    );
    this.watch(
      () => this.isWaiting,
      (isWaiting) => (isWaiting ? this.followTask.start() : this.followTask.cancelAll()),
    );
  }

  /** The server has yet to work out a forecast of some site. */
  get isWaiting(): boolean {
    const { value } = this.changes;
    if (!value || !this.props.typeId) return false;

    const recent = this.recent(value);
    const done = new Set(recent.flatMap((change) => (change.calculatedAt ? change.materialSiteId : [])));
    return recent.length === 0 || recent.some(({ materialSiteId }) => !done.has(materialSiteId));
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

  private recent(changes: readonly InventoryChange[]): InventoryChange[] {
    const since = this.ago(this.props.max);
    return changes.filter(({ estimateAt }) => estimateAt && estimateAt >= since);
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
    this.lacksEstimates = siteIds.length === 0;

    // Goes on when the dashboard is left: once some sites have a forecast, it asks for no others.
    const store = this.use(Store);
    yield* toTheEnd(store, function* () {
      for (const materialSiteId of siteIds)
        yield* saveValues(
          store.create('inventory-change', { materialTypeId: typeId, materialSiteId, estimateAt }),
        );
    });
  }
}
