import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { startPoll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { MaterialSiteMeasure } from '@records/plant-readings/material-site-measure';
import type { MaterialSiteMixLot } from '@records/plant-readings/material-site-mix-lot';
import type { MaterialSiteReadingMaterialType } from '@records/plant-readings/material-site-reading-material-type';
import type { ReadingInterval, ReadingRow } from '@records/plant-readings/material-site-reading-summary';
import type { MaterialSite } from '@records/sites/material-site';
import { zoneOf } from '@records/zones/zone-of';
import type { SoldLoad } from './unsold-stock';

interface Props {
  site: MaterialSite;
  startAt: Date;
  endAt: Date;
  interval: ReadingInterval;
  /** The measures that the user has selected. The mixing rate always shows, too. */
  measureIds: readonly string[];
  readingMaterialTypeIds: readonly string[];
}

/** The averages of one measure over equal stretches of time. */
export interface MeasureReadings {
  measureId: string;
  name: string;
  rows: readonly ReadingRow[];
  durationSeconds: number;
}

export interface MixDay {
  /**
   * The mixes to which the figures are limited. If it is empty, they include all mixes. `measures` and `mixes` always list
   * everything.
   */
  mixIds: readonly string[];
  measures: readonly MaterialSiteMeasure[];
  lots: readonly MaterialSiteMixLot[];
  /** The mixes that the plant has run, and those that the user has selected. They have the plant's own names. */
  mixes: readonly MaterialSiteReadingMaterialType[];
  mixingRate: MeasureReadings;
  summaries: readonly MeasureReadings[];
}

const EVERY_MS = 60_000;
const MIXING_RATE = 'mixing_tons_per_hour';
const TACK_COAT = 'Tack';

/** Loads a plant's readings, mix runs and sold mix of a period. If the period includes today, it loads them again each minute. */
export class MixLotMonitor extends ViewState<Props> {
  readonly load = computedTask(
    this,
    () => {
      const { site, startAt, endAt, interval, measureIds, readingMaterialTypeIds } = this.props;
      return [site.id, startAt, endAt, interval, measureIds, readingMaterialTypeIds];
    },
    () => this.fetch(),
  );

  /** The mix that the plant has sold. It loads after the readings, so that they don't wait for hundreds of tickets. */
  readonly sold = computedTask(
    this,
    () => {
      const { site, startAt, endAt, readingMaterialTypeIds } = this.props;
      return [site.id, startAt, endAt, readingMaterialTypeIds];
    },
    () => this.fetchSoldMix(),
  );

  override setUp(): void {
    const isPast = () =>
      this.use(DateTimeFormatter).today(this.timeZoneId) !== dayOf(this.props.startAt, this.timeZoneId);

    startPoll(this, { every: EVERY_MS, sharedAs: 'mix-lot-monitoring', until: isPast }, () => {
      this.load.retry();
      this.sold.retry();
      return this.load.wait();
    });
  }

  get timeZoneId(): Zone {
    return zoneOf(this.props.site);
  }

  private *fetch(): Flow<MixDay | null> {
    const { site, startAt, endAt, measureIds, readingMaterialTypeIds: typeIds } = this.props;
    const queryAll = this.use(QueryAll);

    const [measures, runs, chosenMixes] = yield* all([
      queryAll.perform('material-site-measure'),
      queryAll.perform('material-site-mix-lot', {
        filter: {
          'material-site': site.id,
          'start-on-min': dayOf(startAt, this.timeZoneId),
          'start-on-max': dayOf(endAt, this.timeZoneId),
        },
        include: 'material-type,material-site-reading-material-type.material-type',
        sort: 'start-at',
      }),
      queryAll.byIds('material-site-reading-material-type', typeIds, { include: 'material-type' }),
    ]);

    const mixing = measures.find(({ slug }) => slug === MIXING_RATE);
    if (!mixing) return null;

    const chosen = measures.filter(({ id }) => id !== mixing.id && measureIds.includes(id));
    const [mixingRate, ...others] = yield* all(
      [mixing, ...chosen].map(({ id }) => spawn(this, () => this.fetchReadings(id))),
    );
    if (!mixingRate) return null;

    const isShown = ({
      materialSiteReadingMaterialTypeId: id,
      startAt: from,
      endAt: to,
    }: MaterialSiteMixLot) =>
      (typeIds.length === 0 || !id || typeIds.includes(id)) &&
      (!from || from <= endAt) &&
      (!to || to >= startAt);

    return {
      mixIds: typeIds,
      measures,
      lots: runs.filter(isShown),
      mixes: uniqBy(
        [...compact(runs.map((run) => run.materialSiteReadingMaterialType)), ...chosenMixes],
        'id',
      ),
      mixingRate,
      summaries: [mixingRate, ...others],
    };
  }

  private *fetchReadings(measureId: string): Flow<MeasureReadings> {
    const { site, startAt, endAt, interval, readingMaterialTypeIds: typeIds } = this.props;

    const summary = yield* saveValues(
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
    const { rows, durationSeconds, materialSiteMeasureName: name } = summary;

    // The values are copied, so the record can go. Otherwise a page that stays open all day would collect thousands of them.
    summary.unloadRecord();
    return { measureId, name: name ?? 'Reading', rows, durationSeconds: durationSeconds ?? 0 };
  }

  /** Loads the valid tickets of the mix that the plant has sold. Tack coat is not a mix, so it does not count. */
  private *fetchSoldMix(): Flow<SoldLoad[]> {
    const { site, startAt, endAt, readingMaterialTypeIds } = this.props;
    const { mixes = [] } = (yield* this.load.wait()) ?? {};
    const materialTypeIds = mixes
      .filter(({ id }) => readingMaterialTypeIds.includes(id))
      .map((mix) => mix.materialTypeId);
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
      const { source, transactionAt, tons, materialTypeId, isCounted } = ticket;
      const isMix =
        source?.isA('raw-material-transaction') && !source.materialIdAndDescription.includes(TACK_COAT);
      const isOfChosenType = readingMaterialTypeIds.length === 0 || materialTypeIds.includes(materialTypeId);

      return isCounted && isMix && isOfChosenType && transactionAt ? { transactionAt, tons } : [];
    });
  }
}
