import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { type Day, dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { MaterialSiteMeasure } from '@records/plant-readings/material-site-measure';
import type { MaterialSiteMixLot } from '@records/plant-readings/material-site-mix-lot';
import type { MaterialSiteReadingMaterialType } from '@records/plant-readings/material-site-reading-material-type';
import type {
  MaterialSiteReadingSummary,
  ReadingInterval,
} from '@records/plant-readings/material-site-reading-summary';
import type { MaterialSite } from '@records/sites/material-site';
import type { SoldLoad } from './unsold-stock';

interface Props {
  site: MaterialSite;
  day: Day;
  interval: ReadingInterval;
  /** Besides the mixing rate, which is always shown. */
  measureIds: readonly string[];
  readingMaterialTypeIds: readonly string[];
}

export interface MixDay {
  measures: readonly MaterialSiteMeasure[];
  lots: readonly MaterialSiteMixLot[];
  /** What the plant calls the mixes that it ran, chosen or not. */
  mixes: readonly MaterialSiteReadingMaterialType[];
  mixingRate: MaterialSiteReadingSummary;
  summaries: readonly MaterialSiteReadingSummary[];
  sold: readonly SoldLoad[];
}

const EVERY_MS = 60_000;
const MIXING_RATE = 'mixing_tons_per_hour';
const NOT_MIX = 'Tack';

/** A plant's readings, mix runs and sold mix on one day. Today's are asked for again each minute. */
export class MixLotMonitor extends ViewState<Props> {
  readonly load = computedTask(
    this,
    () => {
      const { site, day, interval, measureIds, readingMaterialTypeIds } = this.props;
      return [site.id, day, interval, measureIds, readingMaterialTypeIds];
    },
    () => this.fetch(),
  );

  override setUp(): void {
    this.pollTask.start();
  }

  get timeZoneId(): string {
    return this.props.site.addressTimeZoneId ?? DEFAULT_TIME_ZONE_ID;
  }

  private readonly pollTask = task(this, function* () {
    const isPast = () => dayOf(this.use(Clock).now(), this.timeZoneId) !== this.props.day;

    yield* poll(this, { every: EVERY_MS, sharedAs: 'mix-lot-monitoring', until: isPast }, () => {
      this.load.retry();
      return this.load.wait();
    });
  });

  private *fetch(): Flow<MixDay | null> {
    const { site, day, interval, measureIds, readingMaterialTypeIds: typeIds } = this.props;
    const [startAt, endAt] = [startOfDay(day, this.timeZoneId), endOfDay(day, this.timeZoneId)];
    const queryAll = this.use(QueryAll);

    const [measures, runs] = yield* all([
      queryAll.perform('material-site-measure'),
      queryAll.perform('material-site-mix-lot', {
        filter: { 'material-site': site.id, 'start-on': day },
        include: 'material-type,material-site-reading-material-type.material-type',
        sort: 'start-at',
      }),
    ]);

    const mixing = measures.find(({ slug }) => slug === MIXING_RATE);
    if (!mixing) return null;

    const summaryOf = (measureId: string) =>
      saveValues(
        this.use(Store).create('material-site-reading-summary', {
          timeAttr: interval,
          filters: {
            reading_at_min: startAt.toISOString(),
            reading_at_max: endAt.toISOString(),
            material_site: site.id,
            material_site_reading_material_type_presence: true,
            ...(typeIds.length > 0 && { material_site_reading_material_type: typeIds.join(',') }),
            material_site_measure: measureId,
          },
        }),
      );
    const chosen = measures.filter(({ id }) => id !== mixing.id && measureIds.includes(id));
    const [mixingRate, ...others] = yield* all([mixing, ...chosen].map(({ id }) => summaryOf(id)));
    if (!mixingRate) return null;

    const isChosen = ({ materialSiteReadingMaterialTypeId: id }: MaterialSiteMixLot) =>
      typeIds.length === 0 || !id || typeIds.includes(id);

    return {
      measures,
      lots: runs.filter(isChosen),
      mixes: uniqBy(compact(runs.map((run) => run.materialSiteReadingMaterialType)), 'id'),
      mixingRate,
      summaries: [mixingRate, ...others],
      sold: yield* this.fetchSoldMix(startAt, endAt),
    };
  }

  /** Tickets of the plant's scale, without its tack coat. */
  private *fetchSoldMix(startAt: Date, endAt: Date): Flow<SoldLoad[]> {
    const { site, readingMaterialTypeIds } = this.props;
    const store = this.use(Store);

    const materialTypeIds = uniq(
      compact(
        readingMaterialTypeIds.map(
          (id) => store.peek('material-site-reading-material-type', id)?.materialTypeId,
        ),
      ),
    );
    const tickets = yield* this.use(QueryAll).perform('material-transaction', {
      filter: {
        material_site: site.id,
        transaction_at_min: startAt.toISOString(),
        transaction_at_max: endAt.toISOString(),
      },
      include:
        'material-type,material-unit-of-measure-quantities,material-unit-of-measure-quantities.unit-of-measure,source',
      sort: 'transaction_at',
    });

    return tickets.flatMap((ticket) => {
      const { source, transactionAt, tons, materialTypeId } = ticket;
      const isMix =
        source?.isA('raw-material-transaction') && !source.materialIdAndDescription.includes(NOT_MIX);
      const isOfChosenType =
        readingMaterialTypeIds.length === 0 || materialTypeIds.includes(materialTypeId ?? '');

      return isMix && isOfChosenType && transactionAt ? { transactionAt, tons } : [];
    });
  }
}
