import { lazy } from '@core/reactive/lazy';
import { belongsTo, list, number } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';
import { integerIds } from '@data/records/integer-ids';
import { record } from '@data/records/record';
import { type RegionOption, STATE_CODE_OPTIONS } from '@lib/constants/regions';
import { roundTo } from '@lib/numbers/arithmetic';
import { metersToMiles, milesToMeters } from '@lib/units/distance';
import { isPresent, type Maybe } from '@lib/values/presence';

export class TruckerSearchCriteria extends record(
  'trucker-search-criteria',
  {
    trailerClassificationIds: integerIds,
    authorizedStateCodes: list<string>(),
    addressProximityMeters: number,
    organization: belongsTo('organization', { polymorphic: true }),
  },
  { is: ['has-address'] },
) {
  /** Rounded, because the distance is stored in meters. Otherwise, 10 miles could come back as 9.9999999. */
  get addressProximityMiles(): number | null {
    const miles = metersToMiles(this.addressProximityMeters);

    return miles && roundTo(miles, 6);
  }

  set addressProximityMiles(miles: Maybe<number | string>) {
    this.addressProximityMeters = milesToMeters(miles);
  }

  /** The states in which the truckers must be allowed to work. */
  get authorizedStates(): readonly RegionOption[] {
    return STATE_CODE_OPTIONS.filter(({ code }) => this.authorizedStateCodes.includes(code));
  }

  get trailerClassifications(): RecordOf<'trailer-classification'>[] {
    return this.trailerClassificationsTask.value ?? [];
  }

  @lazy get trailerClassificationsTask(): ComputedTask<RecordOf<'trailer-classification'>[]> {
    return computedTask(
      this as TruckerSearchCriteria,
      () => [...this.trailerClassificationIds],
      function* (ids) {
        return yield* this.use(FindAndLoadMissing).all('trailer-classification', ids);
      },
    );
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      address: isPresent(this.addressProximityMiles) && validates.presence(),
      addressProximityMiles: this.isAddressGeocoded && validates.number({ allowString: true, gt: 0 }),
    }));
  }
}
