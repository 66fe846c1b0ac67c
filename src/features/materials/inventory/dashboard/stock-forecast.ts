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
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { InventoryChange } from '@records/inventory/inventory-change';
import type { MaterialSite } from '@records/sites/material-site';
import { forecastState } from './forecast-state';

const LOOK_AGAIN_MS = 5000;

/**
 * A forecast for 8 hours is still used after 2 hours, when it reaches only 6 hours ahead. Otherwise each visit would request
 * another one. The server keeps all of them, and the dashboard loads them all.
 */
const LEEWAY = 0.25;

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

/** Loads the forecasts of one material. If a forecast is missing or outdated, this requests a new one and waits for it. */
export class StockForecast extends ViewState<ForecastProps> {
  /** Whether nobody has estimated the stock of this material at any site. A forecast has to start from an estimate. */
  @tracked accessor lacksEstimates = false;

  /** The ids of the sites whose forecast the server has not finished. */
  @tracked private accessor awaitedSiteIds: readonly string[] = [];

  /** The dashboard requests only one forecast for each site, even if the result is empty. */
  private requestedBySiteId = new Map<string, InventoryChange>();

  readonly changes = modelTask(this, function* (): Flow<InventoryChange[]> {
    const { typeId, siteId } = this.props;
    if (!typeId) return [];

    const changes = yield* this.loadChanges();
    const estimates = yield* this.loadEstimates();
    const siteIds = siteId ? [siteId] : uniq(compact(estimates.map(({ materialSiteId }) => materialSiteId)));
    this.lacksEstimates = siteIds.length === 0 && changes.length === 0;

    const times = { now: this.ago(0), until: this.span.until };
    const states = siteIds.map((id) => {
      const requested = this.requestedBySiteId.get(id);
      if (requested) return { id, state: requested.calculatedAt ? 'there' : 'awaited' };

      const ofSite = <Row extends { materialSiteId: Maybe<string> }>(rows: readonly Row[]) =>
        rows.filter(({ materialSiteId }) => materialSiteId === id);
      return { id, state: forecastState(ofSite(changes), ofSite(estimates), times) };
    });

    yield* this.requestForecasts(states.flatMap(({ id, state }) => (state === 'missing' ? id : [])));
    this.awaitedSiteIds = states.flatMap(({ id, state }) => (state === 'there' ? [] : id));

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
      () => {
        this.requestedBySiteId = new Map();
        this.changes.start();
      },
    );
    this.watch(
      () => this.isWaiting,
      (isWaiting) => (isWaiting ? this.followTask.start() : this.followTask.cancelAll()),
    );
  }

  /** Whether the server is still working on a forecast. */
  get isWaiting(): boolean {
    if (!this.changes.value || !this.props.typeId) return false;

    return this.lacksEstimates || this.awaitedSiteIds.length > 0;
  }

  get sites(): MaterialSite[] {
    const estimates = compact(
      (this.changes.value ?? []).map(({ mostRecentInventoryEstimate }) => mostRecentInventoryEstimate),
    );
    return sortBy(uniqBy(compact(estimates.map(({ materialSite }) => materialSite)), 'id'), 'name');
  }

  /** A forecast is shown if it ends after `since`. If none reaches `until`, the dashboard requests a new one. */
  get span(): { since: Date; until: Date } {
    const { max } = this.props;

    return { since: this.ago(max), until: this.ago(-max * (1 - LEEWAY)) };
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

  private loadEstimates() {
    const { supplierId, typeId } = this.props;

    return this.use(QueryAll).perform('inventory-estimate', {
      filter: { materialType: typeId, materialSupplier: supplierId },
      include: ESTIMATE_INCLUDES,
    });
  }

  private *requestForecasts(siteIds: readonly string[]): Flow {
    const { typeId, max } = this.props;
    const estimateAt = this.ago(-max);
    const { requestedBySiteId } = this;

    // The requests go on if the user leaves the dashboard. Otherwise only some of the sites would have a new forecast.
    const store = this.use(Store);
    yield* toTheEnd(store, function* () {
      for (const materialSiteId of siteIds) {
        const change = store.create('inventory-change', {
          materialTypeId: typeId,
          materialSiteId,
          estimateAt,
        });

        yield* saveValues(change);
        requestedBySiteId.set(materialSiteId, change);
      }
    });
  }
}
