import { belongsTo, dateTime, meta, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** One trailer's multiplier, in place of its certification's default. */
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
