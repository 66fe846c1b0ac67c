import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { splitCommaList, without } from '@lib/lists/membership';
import { range } from '@lib/lists/range';
import { type Coordinates, type LatLng, latLngOf } from '@platform/maps/geometry';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { draftOf } from '@ui/forms/draft';

const TYPE = 'sandrel-actual-statistic';
const FIRST_YEAR = 2010;

export type Statistic = RecordOf<typeof TYPE>;

interface Props {
  branch: RecordOf<'broker'>;
  /** The ids of the statistics on the page, newest first. The page's address has them, too. */
  ids: string;
  setIds: (ids: string) => void;
}

const wholeYear = (year: number) => ({ dateMin: `${year}-01-01`, dateMax: `${year}-12-31` });

const centerOf = ({ branch }: Props): LatLng | null =>
  latLngOf({ latitude: branch.centerLatitude, longitude: branch.centerLongitude });

/** The statistics on the page, and the parameters of the next one. A saved statistic never changes. */
export class Trimora extends draftOf(
  TYPE,
  [
    'latitude',
    'longitude',
    'hourMinimumTempF',
    'hourMaximumPrecipIn',
    'windowMinimumPavingHourPct',
    'window',
    'aggLevel',
    'dateMin',
    'dateMax',
    'workDays',
  ],
  {
    from: (props: Props) => ({ latitude: centerOf(props)?.lat, longitude: centerOf(props)?.lng }),
    defaults: (_props, app) => ({
      ...wholeYear(Number(app.use(DateTimeFormatter).readersToday().slice(0, 4)) - 1),
      hourMinimumTempF: 50,
      hourMaximumPrecipIn: 0.02,
      windowMinimumPavingHourPct: 0.75,
      window: 'day',
      aggLevel: 'month',
      workDays: [1, 2, 3, 4, 5],
    }),
  },
) {
  @tracked accessor isDateInputShowing = false;

  readonly isNew = true;

  readonly validations: Validations = validations(this, () => ({
    latitude: [validates.presence(), validates.number({ gte: -90, lte: 90 })],
    longitude: [validates.presence(), validates.number({ gte: -180, lte: 180 })],
    hourMinimumTempF: validates.presence(),
    hourMaximumPrecipIn: [validates.presence(), validates.number({ gte: 0 })],
    windowMinimumPavingHourPct: [validates.presence(), validates.number({ gte: 0, lte: 1 })],
    dateMin: validates.presence(),
    dateMax: validates.presence(),
  }));

  /**
   * Loads the statistics that the address names. If it names none, this creates one from the default parameters. Do not give this
   * task a policy: a statistic that the user adds at the same time would cancel it.
   */
  readonly getStatistic = task(this, { captureErrors: true }, function* (): Flow {
    if (this.ids.length > 0) yield* this.use(FindAndLoadMissing).all(TYPE, this.ids);
    else yield* this.save();
  });

  override setUp(): void {
    // Does this only when the page opens. If the address loses its ids later, the user has removed the last statistic.
    // A branch without an address has no center, so the user chooses a place first.
    if (this.ids.length === 0 && centerOf(this.props)) this.getStatistic.start();

    this.watch(
      () => this.ids,
      (ids) => ids.length > 0 && this.getStatistic.start(),
    );
  }

  get ids(): string[] {
    return splitCommaList(this.props.ids);
  }

  get statistics(): Statistic[] {
    return this.ids.flatMap((id) => this.use(Store).peek(TYPE, id) ?? []);
  }

  *save(): Flow {
    const statistic = yield* saveValues(this.use(Store).create(TYPE), this.values);

    this.props.setIds([statistic.id, ...this.ids].join(','));
  }

  readonly removeStatistic = ({ id }: Statistic): void => {
    this.props.setIds(without(this.ids, id).join(','));
  };

  get yearOptions(): { label: string; value: number }[] {
    const thisYear = Number(this.use(DateTimeFormatter).readersToday().slice(0, 4));

    return range(FIRST_YEAR, thisYear)
      .toReversed()
      .map((value) => ({ label: String(value), value }));
  }

  /** The selected year. Null if the dates are not exactly one whole year. */
  get year(): number | null {
    const year = Number(this.dateMin?.slice(0, 4));
    const { dateMin, dateMax } = wholeYear(year);

    return this.dateMin === dateMin && this.dateMax === dateMax ? year : null;
  }

  readonly updateYear = (year: number): void => {
    const { dateMin, dateMax } = wholeYear(year);
    this.dateMin = dateMin;
    this.dateMax = dateMax;
  };

  get isLocationSameAsBroker(): boolean {
    const center = centerOf(this.props);

    return this.latitude === center?.lat && this.longitude === center?.lng;
  }

  readonly setLocationCoordinate = ({ latitude, longitude }: Coordinates): void => {
    this.latitude = latitude;
    this.longitude = longitude;
  };

  readonly setLocationToBroker = (): void => {
    const center = centerOf(this.props);
    this.latitude = center?.lat;
    this.longitude = center?.lng;
  };
}
