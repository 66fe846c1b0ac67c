import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { canWork } from '@lib/hauling/who-can-work';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { DriversAndTrailersForTrucker } from '@records/option-lists/drivers-and-trailers-for-trucker';

type Trailer = RecordOf<'trailer'>;

/** Lets the user choose a trucker with a driver and a trailer. The trailers that the driver has pulled before come first. */
export class TruckChoice extends ViewState {
  @tracked accessor selectedTruckerId: Maybe<string>;
  @tracked accessor selectedDriverId: Maybe<string>;
  @tracked accessor selectedTrailerId: Maybe<string>;
  @tracked accessor selectedTrailerClassificationId: Maybe<string>;

  readonly validations: Validations = validations(this, () => ({
    selectedTruckerId: validates.presence({ description: 'Trucker' }),
  }));

  private readonly options = this.use(DriversAndTrailersForTrucker);

  get drivers() {
    return this.options.driversForTrucker(this.selectedTruckerId);
  }

  get trailers() {
    return this.options.trailersForTrucker(this.selectedTruckerId);
  }

  get driverOptions(): RecordOf<'user'>[] {
    return sortBy((this.drivers.value ?? []).filter(canWork), 'name');
  }

  get selectedDriver(): RecordOf<'user'> | undefined {
    return this.driverOptions.find(({ id }) => id === this.selectedDriverId);
  }

  get trailerOptions(): Trailer[] {
    const trailers = (this.trailers.value ?? []).filter(canWork);
    const wanted = this.selectedTrailerClassificationId;

    return wanted
      ? trailers.filter((trailer) => trailer.trailerClassificationId === wanted)
      : sortBy(trailers, 'number');
  }

  get lastCoassignedTrailer(): Trailer | undefined {
    return this.trailerWithId(this.statistics?.previous?.id);
  }

  /** The trailers that the driver has pulled before, the most frequent first. */
  get coassignedTrailers(): Trailer[] {
    const trailers = sortByDescending(this.statistics?.frequencies ?? [], 'count').map(({ id }) =>
      this.trailerWithId(id),
    );

    return compact(trailers).filter((trailer) => trailer !== this.lastCoassignedTrailer);
  }

  get otherTrailerOptions(): Trailer[] {
    const known = new Set([this.lastCoassignedTrailer, ...this.coassignedTrailers]);

    return this.trailerOptions.filter((trailer) => !known.has(trailer));
  }

  get trailerClassificationOptions(): RecordOf<'trailer-classification'>[] {
    return uniq(compact((this.trailers.value ?? []).map((trailer) => trailer.trailerClassification)));
  }

  readonly setTrucker = (truckerId: Maybe<string>): void => {
    if (truckerId === this.selectedTruckerId) return;

    this.selectedTruckerId = truckerId;
    this.selectedDriverId = this.selectedTrailerId = this.selectedTrailerClassificationId = null;
  };

  readonly setTrailerClassification = (id: Maybe<string>): void => {
    this.selectedTrailerClassificationId = id;
    if (!this.trailerWithId(this.selectedTrailerId)) this.selectedTrailerId = null;
  };

  private get statistics() {
    return this.selectedDriver?.meta.trailer_coassignment_statistics;
  }

  private trailerWithId(id: Maybe<string | number>): Trailer | undefined {
    return this.trailerOptions.find((trailer) => trailer.id === String(id));
  }
}
