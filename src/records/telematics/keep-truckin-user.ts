import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TelematicsMapping } from './telematics-mapping';

export class KeepTruckinUser extends record(
  'keep-truckin-user',
  {
    firstName: string,
    lastName: string,
    mobileNumber: string,
    emailAddress: string,
    role: string,
    active: string,
    carrierName: string,
    userSetAt: dateTime({ readOnly: true }),
    broker: belongsTo('broker'),
    trucker: belongsTo('trucker'),
    user: belongsTo('user'),
  },
  { extends: TelematicsMapping },
) {
  protected override get matches(): readonly string[] {
    return ['user'];
  }
}
