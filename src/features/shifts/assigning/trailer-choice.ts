import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { DriversAndTrailersForTrucker } from '@records/option-lists/drivers-and-trailers-for-trucker';
import { TrailerOptions } from '@records/option-lists/vehicle-options';
import type { Shift } from '../frame/shift';
import { type Candidate, Choice, type Suggestion, usualPartners } from './choice';
import { engagementsOf, type FleetDay, isFree } from './engagements';

interface Options {
  trailers: readonly RecordOf<'trailer'>[];
  truckerId: string | undefined;
  classifications: readonly RecordOf<'trailer-classification'>[] | undefined;
  day: FleetDay<Shift>;
}

export class TrailerChoice extends Choice<Options> {
  protected readonly ownField = 'trailerId';
  protected readonly partnerField = 'sellerOperationsContactId';

  protected *loadOptions(shift: Shift): Flow<Options> {
    const truckerId = (yield* shift.load('tender'))?.sellerId ?? undefined;

    const lists = yield* all({
      trailers: this.use(TrailerOptions).forTrucker(truckerId).load(),
      classifications: this.loadClassifications(shift),
      day: spawn(this, () => this.loadDay(shift, truckerId)),
    });
    return { truckerId, ...lists };
  }

  protected loadPartners(id: string) {
    return this.store.find('trailer', id, {
      reload: true,
      meta: { trailer: 'driver_coassignment_statistics' },
    });
  }

  /** Busy trailers come first. */
  protected matching(words: readonly string[]): Candidate[] {
    const { trailers, classifications = [], day } = this.options.value ?? {};
    if (!day) return [];

    const validIds = classifications.map(({ id }) => id);

    const candidates = sortBy(trailers, 'numberInt')
      .filter((trailer) => validIds.length === 0 || validIds.includes(trailer.trailerClassificationId ?? ''))
      .filter((trailer) => trailer.matchesNumberOrTractorPlateNumber(words))
      .map((trailer) => ({
        id: trailer.id,
        label: `Trailer ${trailer.number ?? ''}`,
        detail: joinPresent([trailer.trailerClassification?.name, trailer.tractor?.plateNumber], ' · '),
        engagements: engagementsOf('trailer', trailer, day),
      }));

    return sortBy(candidates, ({ engagements }) => Number(isFree(engagements)));
  }

  override get note() {
    const { value } = this.options;
    return value && !value.classifications
      ? 'Which classes of trailer may take this shift could not be loaded, so all are listed.'
      : undefined;
  }

  get hasNone() {
    return this.options.value?.trailers.length === 0;
  }

  get chosenLabel() {
    return this.chosen && `Trailer ${this.chosen.number ?? ''}`;
  }

  get suggestions(): Suggestion[] {
    const { truckerId, day } = this.options.value ?? {};
    if (!day) return [];
    const drivers = this.use(DriversAndTrailersForTrucker).driversForTrucker(truckerId);

    return usualPartners(this.chosen?.meta.driver_coassignment_statistics)
      .flatMap((entry) => (drivers.value ?? []).filter(({ id }) => id === String(entry.id)))
      .map((driver) => ({
        id: driver.id,
        label: driver.name ?? 'No name',
        engagements: engagementsOf('user', driver, day),
      }));
  }

  private get chosen() {
    return this.chosenId ? this.store.peek('trailer', this.chosenId) : undefined;
  }
}
