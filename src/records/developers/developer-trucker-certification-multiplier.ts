import { belongsTo, dateTime, meta, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** The multiplier of one trailer. It replaces the multiplier of the trucker's certification. */
export class DeveloperTruckerCertificationMultiplier extends record(
  'developer-trucker-certification-multiplier',
  {
    multiplier: number,
    createdAt: dateTime({ readOnly: true }),
    developerTruckerCertification: belongsTo('developer-trucker-certification', { inverse: 'multipliers' }),
    trailer: belongsTo('trailer'),
    meta: meta<{ current_user_can_destroy: boolean }>(),
  },
) {
  get currentUserCanDestroy(): boolean | undefined {
    return this.meta.current_user_can_destroy;
  }
}
