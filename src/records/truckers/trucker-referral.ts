import { lazy } from '@core/reactive/lazy';
import { belongsTo, day, number, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { unique } from '../validators/unique';

/**
 * The person who has recommended a trucker to the branch. They get a bonus for its first shift, and for the first shift of each
 * truck.
 */
export class TruckerReferral extends record('trucker-referral', {
  referredOn: day,
  truckerFirstShiftBonusAmount: number({ default: 0 }),
  truckFirstShiftBonusAmount: number({ default: 100 }),
  notes: string,
  user: belongsTo('user', { inverse: 'truckerReferrals' }),
  trucker: belongsTo('trucker', { inverse: 'truckerReferral' }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      user: validates.presence(),
      trucker: [validates.presence(), unique.referralTrucker(this)],
      truckerFirstShiftBonusAmount: validates.number({ allowString: true, gte: 0 }),
      truckFirstShiftBonusAmount: validates.number({ allowString: true, gte: 0 }),
    }));
  }
}
