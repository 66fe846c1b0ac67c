import { meta } from '@core/store/fields';
import { record } from '@data/records/record';
import { isNewDriver } from '@lib/hauling/driver-facts';

/** Users, with what the server knows about them as drivers. Queries must name these meta keys. */
export class HasDriverFacts extends record(
  'has-driver-facts',
  { meta: meta<{ driver_experience: { driver_days: number } | null; is_transmitting_location: boolean }>() },
  { abstract: true },
) {
  get totalDriverDays() {
    return this.meta.driver_experience?.driver_days;
  }

  get isNewDriver(): boolean {
    return isNewDriver(this);
  }

  get isTransmittingLocation(): boolean {
    return this.meta.is_transmitting_location ?? false;
  }
}
