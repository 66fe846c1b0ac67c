import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, meta, number, string } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import type { Verdict } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { Fetch } from '@data/persistence/fetch';
import { record } from '@data/records/record';
import { unique } from '../validators/unique';
import { parkingAddress } from './parking-address';

/** The drivers who have pulled a trailer. The ids are those of users. */
interface DriverStatistics {
  previous: { id: number | string } | null;
  frequencies: readonly { id: number | string; count: number }[];
}

/** The part of a truck that carries the load. A truck in one piece has a tractor and a trailer with the same number. */
export class Trailer extends record('trailer', {
  number: string,
  name: string({ readOnly: true }),
  kind: string,
  composition: string,
  frameKind: string,
  tarpKind: string,
  capacityLbs: number,
  inService: boolean({ default: true }),
  ...parkingAddress,
  createdAt: dateTime({ readOnly: true }),

  trucker: belongsTo('trucker', { inverse: 'trailers' }),
  tractor: belongsTo('tractor'),
  trailerClassification: belongsTo('trailer-classification'),
  /** If the trailer belongs to a brokered trucker, this is that trucker's own record of it. */
  brokeredTrailer: belongsTo('trailer'),
  resourceUnavailabilities: hasMany('resource-unavailability'),
  developerTruckerCertificationMultipliers: hasMany('developer-trucker-certification-multiplier', {
    inverse: 'trailer',
  }),

  meta: meta<{ is_shift_assigned: boolean; driver_coassignment_statistics: DriverStatistics }>(),
}) {
  /** The number for sorting, because "10" comes before "9" as text. */
  get numberInt(): number | null {
    const parsed = Number.parseInt(this.number ?? '', 10);
    return Number.isNaN(parsed) ? null : parsed;
  }

  /** Whether all words of a search occur in the trailer's number or the tractor's plate number. Pass them in lower case. */
  matchesNumberOrTractorPlateNumber(words: readonly string[]): boolean {
    const text = [this.number, this.tractor?.plateNumber].join(' ').toLowerCase();

    return words.every((word) => text.includes(word));
  }

  /** Whether the trailer can be deleted. It cannot if a shift has used it. */
  @lazy get canDeleteTask() {
    return task(this, function* (): Flow<boolean> {
      if (this.isNew) return false;

      return (yield* this.use(Fetch).meta('trailer', this.id, 'is_shift_assigned')) === false;
    });
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      number: [validates.presence(), unique.equipmentNumber(this)],
      trucker: validates.presence(),
      trailerClassification: validates.presence(),
      tractor: validates.async(
        { dependsOn: [this.truckerId, this.tractorId, this.getValue('tractor.truckerId')] },
        () => this.checkTractor(),
      ),
    }));
  }

  private *checkTractor(): Flow<Verdict> {
    if (!this.tractorId || !this.truckerId) return true;

    const tractor = yield* this.load('tractor');
    return tractor?.truckerId === this.truckerId || 'tractor must belong to the same trucker as the trailer';
  }
}
